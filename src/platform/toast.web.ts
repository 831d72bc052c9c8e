/** A page can show nothing over another. */
export const showToast = (_text: string): void => {};
