/** What the member reads when a call can't hear them. */
export const MIC_BLOCKED = 'Allow the microphone for Halvo Orvane in your phone settings to talk with Veyla.';
export const MIC_FAILED = 'The microphone could not start. End the call and try again.';
