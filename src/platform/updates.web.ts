/** A browser fetches the newest scripts by itself, with every page. */
export const fetchUpdate = async (): Promise<boolean> => false;
