/** Calls and meetings are dark in every theme, darker than the night of other pages: pictures stand before it. */
export const BACKDROP = ['#2A0630', '#160219', '#0B0410'] as const;
export const DEPTH = '#0B0410';
export const RED = '#E5484D';
export const GREEN = '#22B862';
export const GLASS = 'rgba(255,255,255,0.12)';
export const EDGE = 'rgba(255,255,255,0.18)';
export const INK = '#1B0320';
