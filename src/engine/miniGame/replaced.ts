/** Modules of the engine that work in another way on the mini-game platform. */
interface Replaced {
  page: typeof import('../dom/page.ts');
  inputElement: typeof import('../dom/inputElement.ts');
  frameElement: typeof import('../dom/frameElement.ts');
  fonts: Omit<typeof import('../text/fonts.ts'), 'loadFirstFonts' | 'loadRemainingFonts'>;
  cssFont: typeof import('../text/cssFont.ts');
  groupOf: typeof import('../view/groupOf.ts');
  publishedUrl: typeof import('../assets/publishedUrl.ts');
}

/** The modules that the build puts in their place. This only compiles if they export the same functions. */
export interface Replacements extends Replaced {
  page: typeof import('./page.ts');
  inputElement: typeof import('./inputElement.ts');
  frameElement: typeof import('./frameElement.ts');
  fonts: typeof import('./fonts.ts');
  cssFont: typeof import('./cssFont.ts');
  groupOf: typeof import('./groupOf.ts');
  publishedUrl: typeof import('./publishedUrl.ts');
}
