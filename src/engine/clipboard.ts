import { log } from './log.ts';

/** How this platform writes to the clipboard. Rejects if that fails. */
export const clipboard = {
  write: (text: Promise<string>): Promise<void> => writeItem(text).catch(async () => writeFromField(await text)),
};

/**
 * Copies a text to the clipboard and returns whether that worked. Browsers only allow it right after a tap, so a text
 * that is still being fetched is passed as a promise.
 */
export async function copyText(text: string | Promise<string>): Promise<boolean> {
  try {
    await clipboard.write(Promise.resolve(text));
    return true;
  } catch (error) {
    log.info('clipboard', error);
    return false;
  }
}

/** Copies a text with the browser's clipboard functions. Rejects if they aren't available or refuse. */
async function writeItem(text: Promise<string>): Promise<void> {
  if (!globalThis.navigator?.clipboard?.write) throw new Error('not here');

  // The text may still be loading. The browser accepts a promise in place of the content.
  const blob = text.then((value) => new Blob([value], { type: 'text/plain' }));
  await navigator.clipboard.write([new ClipboardItem({ 'text/plain': blob })]);
}

/**
 * Copies a text in the old way, for pages without HTTPS and for frames that may not use the browser's clipboard
 * functions.
 */
function writeFromField(text: string): void {
  // Only selected text can be copied in this way, so the page needs an invisible field that contains the text.
  const field = document.createElement('textarea');
  field.value = text;
  field.style.position = 'fixed';
  field.style.opacity = '0';
  document.body.append(field);
  field.select();

  const isCopied = document.execCommand('copy');
  field.remove();
  if (!isCopied) throw new Error('the browser refused');
}
