declare module 'subset-font' {
  /** The font with only the letters of `text`. */
  export default function subsetFont(font: Uint8Array, text: string): Promise<Uint8Array>;
}
