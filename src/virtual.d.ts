declare module 'virtual:fonts' {
  const css: string;
  export default css;
}
declare module 'virtual:fonts/more' {
  const css: string;
  export default css;
}
