/** What the start of the app must know of a live share, apart from the service itself. */
export const LIVE_TASK = 'ho-live-location';
/** The running share; the empty text when there is none. */
export const LIVE_KEY = 'live-location-v1';
/** Shares that have ended here, which the backend doesn't know yet. */
export const ENDED_KEY = 'live-ended-v1';
