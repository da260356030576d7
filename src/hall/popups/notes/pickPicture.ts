import { env } from '../../../engine/env.ts';
import { log } from '../../../engine/log.ts';
import { hub } from '../../../hub.ts';

export interface ChosenPicture {
  /** Path of the platform's temporary file; in a browser, only a name. */
  tempFilePath: string;
  /** Size of the file, in bytes. */
  size: number;
  /** The file itself, in a browser. */
  file?: Blob;
}

/**
 * Maximum length of the longer side for pictures sent from a browser, in pixels. The mini-game platform reduces its
 * pictures itself.
 */
const MAX_SIDE = 1280;

/** Lets the player choose one of their pictures. `onChosen` isn't called if the player cancels. */
export function pickPicture(onChosen: (files: ChosenPicture[]) => void): void {
  if (env.miniGame) pickFromAlbum(onChosen);
  else if (env.browser) pickFile(onChosen);
}

/** Opens the album of the mini-game platform. */
function pickFromAlbum(onChosen: (files: ChosenPicture[]) => void): void {
  hub.miniGame.chooseMedia({
    count: 1,
    mediaType: ['image'],
    sizeType: ['compressed'],
    sourceType: ['album'],
    success: ({ tempFiles }: { tempFiles: ChosenPicture[] }) => onChosen(tempFiles),
  });
}

/** Opens the browser's file dialog. */
function pickFile(onChosen: (files: ChosenPicture[]) => void): void {
  const input = document.createElement('input');
  input.type = 'file';
  input.accept = 'image/*';
  input.hidden = true;
  input.addEventListener('cancel', () => input.remove());
  input.addEventListener('change', () => {
    input.remove();
    const file = input.files?.[0];
    // The name only has to end in ".jpg", because every picture is converted to a JPEG before it is sent.
    if (file) onChosen([{ tempFilePath: 'picture.jpg', size: file.size, file }]);
  });
  // Safari on iOS may forget a field that isn't on the page, and then doesn't say which picture was chosen.
  document.body.append(input);
  input.click();
}

/** Returns the picture as Base64; empty if it can't be read. */
export async function readPicture({ tempFilePath, file }: ChosenPicture): Promise<string> {
  try {
    return await (file ? scaleDown(file) : readFile(tempFilePath));
  } catch (error) {
    log.warn('chosen picture', (error as Error)?.name);
    return '';
  }
}

function readFile(filePath: string): Promise<string> {
  return new Promise((resolve, reject) => {
    // With the encoding "base64", the platform returns a text.
    const success = ({ data }: { data: string | ArrayBuffer }) => resolve(data as string);
    hub.miniGame.getFileSystemManager().readFile({ filePath, encoding: 'base64', success, fail: reject });
  });
}

/** Returns a picture as a Base64 JPEG on a white background. Its longer side has at most `MAX_SIDE` pixels. */
async function scaleDown(file: Blob): Promise<string> {
  const image = await createImageBitmap(file);
  const scale = Math.min(1, MAX_SIDE / Math.max(image.width, image.height));
  const canvas = document.createElement('canvas');

  canvas.width = Math.round(image.width * scale);
  canvas.height = Math.round(image.height * scale);

  const context = canvas.getContext('2d')!;
  context.fillStyle = '#ffffff';
  context.fillRect(0, 0, canvas.width, canvas.height);
  context.drawImage(image, 0, 0, canvas.width, canvas.height);
  image.close();

  return canvas.toDataURL('image/jpeg', 0.8).split(',')[1]!;
}
