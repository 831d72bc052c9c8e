// A finger moves rows by itself.
export {};
