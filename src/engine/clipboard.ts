import { log } from './log.ts';

/** How this platform writes to the clipboard; rejects when it could not. */
export const clipboard = {
  write: (text: Promise<string>): Promise<void> => writeItem(text).catch(async () => writeFromField(await text)),
};

/**
 * Puts a text on the clipboard and tells whether it is there. Browsers allow that only at once after a tap, so a text
 * that is still fetched is handed over as its promise.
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

/** The old way, for pages without https and frames that may not use the new one. */
function writeFromField(text: string): void {
  const field = document.createElement('textarea');
  field.value = text;
  field.style.position = 'fixed';
  field.style.opacity = '0';
  document.body.append(field);
  field.select();
  const written = document.execCommand('copy');
  field.remove();
  if (!written) throw new Error('the browser refused');
}
