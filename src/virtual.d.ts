declare module 'virtual:fonts' {
  const css: string;
  export default css;
}
declare module 'virtual:fonts/more' {
  const css: string;
  export default css;
}
declare module 'subset-font' {
  export default function subset(
    font: Uint8Array,
    characters: string,
    options: { targetFormat: 'woff2' },
  ): Promise<Uint8Array>;
}
