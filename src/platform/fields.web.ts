// A browser puts the cursor nowhere by itself.
export {};
