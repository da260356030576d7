import { globalData } from '../../core/state/GlobalData.ts';
import { storage } from '../../engine/storage.ts';
import { ownFaces } from '../../table/table.ts';
import type { OwnFaces } from '../../table/tileFaces.ts';
import { isSign } from './codes.ts';

declare module '../../core/state/tableRecords.ts' {
  interface TableData {
    /** At the table whose tiles show star signs, 1 if the player has switched to pictures of animals. */
    pai_main_select?: number;
  }
}

const CHOICE_KEY = '12sx_paitype_sel';
const FIRST_ANIMAL = 120;
/**
 * How much lower the numbers of the star pictures are than those of the animal pictures. Both are in the same order.
 */
const STAR_OFFSET = 20;

export const ANIMALS: OwnFaces = globalData._12xzspecialPaivalMap;
export const STARS: OwnFaces = Object.fromEntries(
  Object.entries(ANIMALS).map(([value, face]) => [value, `${Number(face) - STAR_OFFSET}`]),
);

export const prefersStars = (): boolean => storage.get(CHOICE_KEY) === '1';
export const chooseStars = (isOn: boolean): void => storage.set(CHOICE_KEY, isOn ? '1' : '0');

/**
 * Pictures for the table that starts with star signs. If `pai_main_select` is 1, animals are shown until the player
 * leaves.
 */
export const starFaces = (): OwnFaces => (globalData.gameData?.pai_main_select ? ANIMALS : STARS);

/** Pictures of animals, or of star signs if the player prefers them. */
export const chosenFaces = (): OwnFaces => (prefersStars() ? STARS : ANIMALS);

const STAR_NAMES = '白羊 金牛 双子 巨蟹 狮子 处女 天秤 天蝎 射手 摩羯 水瓶 双鱼 福星 禄星 寿星'.split(' ');

/**
 * Returns the name of a tile that shows a star sign or one of the three lucky stars (福星, 禄星, 寿星); undefined for all
 * other tiles.
 */
export const starNameOf = (value: number): string | undefined =>
  STAR_NAMES[Number(ownFaces()?.[value]) - FIRST_ANIMAL + STAR_OFFSET];

/**
 * Returns the position of a sign among the twelve, from 0. Each animal shares its position with a star sign, because
 * the same tile shows one or the other.
 */
export const placeOfSign = (value: number): number => Number(ANIMALS[value]) - FIRST_ANIMAL;

/** Returns the twelve signs in order, with the pictures that the table shows. */
export function signs(): { value: number; face: string }[] {
  const faces = ownFaces() ?? chosenFaces();
  const values = Object.keys(ANIMALS).map(Number).filter(isSign);
  return values.sort((a, b) => placeOfSign(a) - placeOfSign(b)).map((value) => ({ value, face: faces[value]! }));
}
