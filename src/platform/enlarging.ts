/** Whether fingers enlarge the page, or one looks around on it since. No phone's app can be enlarged. */
export const isEnlarging = (): boolean => false;
