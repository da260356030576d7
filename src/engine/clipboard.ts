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

async function writeItem(text: Promise<string>): Promise<void> {
  if (!globalThis.navigator?.clipboard?.write) throw new Error('not here');
  const blob = text.then((value) => new Blob([value], { type: 'text/plain' }));
  await navigator.clipboard.write([new ClipboardItem({ 'text/plain': blob })]);
}

/**
 * Copies a text in the old way, for pages without HTTPS and for frames that may not use the browser's clipboard
 * functions.
 */
function writeFromField(text: string): void {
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
