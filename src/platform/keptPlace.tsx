/** A phone's list does so itself: `maintainVisibleContentPosition`. */
export const KeptPlace = null;
