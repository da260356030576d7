import { env } from '../../../engine/env.ts';
import { log } from '../../../engine/log.ts';
import { hub } from '../../../hub.ts';

/** A picture that the player chose. */
export interface ChosenPicture {
  /** Of the platform's temporary file; in the browser only a name. */
  tempFilePath: string;
  /** In bytes. */
  size: number;
  /** Where the browser has it. */
  file?: Blob;
}

/** Longest side of what is sent from the browser; the platform makes its pictures smaller itself. */
const LONGEST = 1280;

/** Lets the player choose one picture from those he has. Nothing comes when he changes his mind. */
export function pickPicture(chosen: (files: ChosenPicture[]) => void): void {
  if (env.miniGame) {
    const success = ({ tempFiles }: { tempFiles: ChosenPicture[] }) => chosen(tempFiles);
    hub.miniGame.chooseMedia({
      count: 1,
      mediaType: ['image'],
      sizeType: ['compressed'],
      sourceType: ['album'],
      success,
    });
  } else if (env.browser) {
    const input = document.createElement('input');
    input.type = 'file';
    input.accept = 'image/*';
    input.addEventListener('change', () => {
      const file = input.files?.[0];
      // It is painted anew before it is sent.
      if (file) chosen([{ tempFilePath: 'picture.jpg', size: file.size, file }]);
    });
    input.click();
  }
}

/** The picture as Base64; empty when it can't be read. */
export async function readPicture({ tempFilePath, file }: ChosenPicture): Promise<string> {
  try {
    return await (file ? paintSmaller(file) : readFile(tempFilePath));
  } catch (error) {
    log.warn('chosen picture', (error as Error)?.name);
    return '';
  }
}

function readFile(filePath: string): Promise<string> {
  return new Promise((done, fail) => {
    const success = ({ data }: { data: string | ArrayBuffer }) => done(data as string);
    hub.miniGame.getFileSystemManager().readFile({ filePath, encoding: 'base64', success, fail });
  });
}

async function paintSmaller(file: Blob): Promise<string> {
  const image = await createImageBitmap(file);
  const scale = Math.min(1, LONGEST / Math.max(image.width, image.height));
  const canvas = document.createElement('canvas');
  canvas.width = Math.round(image.width * scale);
  canvas.height = Math.round(image.height * scale);
  const brush = canvas.getContext('2d')!;
  brush.fillStyle = '#ffffff';
  brush.fillRect(0, 0, canvas.width, canvas.height);
  brush.drawImage(image, 0, 0, canvas.width, canvas.height);
  image.close();
  return canvas.toDataURL('image/jpeg', 0.8).split(',')[1]!;
}
