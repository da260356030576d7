declare module 'virtual:fonts' {
  /** A file, and the characters for which it is. */
  export type FontRow = [family: string, weight: number, url: string, range: string];
  const rows: FontRow[];
  export default rows;
}
declare module 'virtual:fonts/more' {
  const rows: import('virtual:fonts').FontRow[];
  export default rows;
}
declare module 'virtual:media' {
  /** The folder of the published drawings and sounds. */
  export const folder: string;
  /**
   * By path without extension, e.g. "art/tiles/op-hu". Only drawings have a size, and only those of mini-games a folder.
   */
  export const media: Readonly<
    Record<string, readonly [end: string, width?: number, height?: number, folder?: string] | undefined>
  >;
}
declare module 'subset-font' {
  export default function subset(
    font: Uint8Array,
    characters: string,
    options: { targetFormat: 'woff2' | 'truetype' },
  ): Promise<Uint8Array>;
}
