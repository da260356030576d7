declare module 'virtual:fonts' {
  const css: string;
  export default css;
}
declare module 'virtual:fonts/more' {
  const css: string;
  export default css;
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
