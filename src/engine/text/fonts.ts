import css from 'virtual:fonts';

/** Makes the fonts of the game's own texts known; each loads with the first character that needs it. */
export function useFonts(): void {
  addRules(css);
}

/** The rest of the fonts, for names and chat. Their list alone is as large as the first screen's font. */
export async function useMoreFonts(): Promise<void> {
  addRules((await import('virtual:fonts/more')).default);
}

function addRules(text: string): void {
  const style = document.createElement('style');
  style.textContent = text;
  document.head.append(style);
}
