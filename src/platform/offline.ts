/** A phone holds the whole app anyway. */
export const keepOffline = async (): Promise<void> => {};
