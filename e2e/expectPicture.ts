import type { Page } from 'playwright-core';
import sharp from 'sharp';
import { expect } from 'vitest';

/** Size of the stored pictures. Small ones are drawn faster. */
export const PICTURE_SIZE = { width: 320, height: 180 };
/** Radius of the blur that hides small differences between machines, such as those of fonts and antialiasing. */
const BLUR = 2;
/** By how much a color channel must differ to count, from 0 to 255. */
const MIN_DIFFERENCE = 32;
/** The highest share of pixels that may differ. */
const MAX_SHARE = 0.01;
const RENEW_COMMAND = 'npm run shot -- tableGroups,tileInPicture e2e/pictures/expected.jpg 320x180';

/** Returns the red, green and blue value of each pixel. */
const colorsOf = (picture: string | Buffer): Promise<Buffer> =>
  sharp(picture).removeAlpha().blur(BLUR).raw().toBuffer();

/** Waits until the page looks like the stored picture of an example scene. */
export async function expectPicture(page: Page, sceneName: string): Promise<void> {
  const file = `e2e/pictures/expected-${sceneName}.jpg`;
  const expectedColors = await colorsOf(file);

  const differingShare = async () => {
    const colors = await colorsOf(await page.screenshot());
    const differingPixels = new Set<number>();
    for (const [index, value] of colors.entries()) {
      if (Math.abs(value - expectedColors[index]!) > MIN_DIFFERENCE) differingPixels.add(Math.floor(index / 3));
    }
    return differingPixels.size / (colors.length / 3);
  };

  const message = `The page looks different from ${file}. If that is intended, renew the pictures: ${RENEW_COMMAND}`;
  await expect.poll(differingShare, { message }).toBeLessThan(MAX_SHARE);
}
