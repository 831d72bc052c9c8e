/** Only browsers have to be told that lists go on while something moves. */
export {};
