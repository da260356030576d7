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
declare module 'virtual:art' {
  const sizes: Readonly<Record<string, readonly [width: number, height: number, ending: string] | undefined>>;
  export default sizes;
}
declare module 'subset-font' {
  export default function subset(
    font: Uint8Array,
    characters: string,
    options: { targetFormat: 'woff2' },
  ): Promise<Uint8Array>;
}
