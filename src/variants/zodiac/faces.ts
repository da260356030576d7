import { globalData } from '../../core/state/GlobalData.ts';
import { storage } from '../../engine/storage.ts';
import type { OwnFaces } from '../../table/tileFaces.ts';
import { isSign } from './codes.ts';
import type { zodiacData } from './zodiacData.ts';

const CHOICE = '12sx_paitype_sel';
/** Drawings of the animals; those of the stars have lower numbers, in the same order. */
const FIRST_ANIMAL = 120;
const APART = 20;

export const showsStars = (): boolean => storage.get(CHOICE) === '1';
export const chooseStars = (on: boolean): void => storage.set(CHOICE, on ? '1' : '0');

const animals = (): [value: number, face: number][] =>
  Object.entries(globalData._12xzspecialPaivalMap).map(([value, face]) => [Number(value), Number(face)]);

const faces = (below: number): OwnFaces =>
  Object.fromEntries(animals().map(([value, face]) => [value, `${face - below}`]));

/** Of a table that begins with stars: 1 shows animals, as long as the player sits there. */
export const starFaces = (): OwnFaces => faces((globalData.gameData as zodiacData | null)?.pai_main_select ? 0 : APART);

/** Animals, or stars if the player prefers them. */
export const chosenFaces = (): OwnFaces => faces(showsStars() ? APART : 0);

/** The place of a sign among the twelve, from the rat on. */
export const placeOfSign = (value: number): number => Number(globalData._12xzspecialPaivalMap[value]) - FIRST_ANIMAL;

/** The twelve signs in their order, with the drawings that the table shows. */
export function signs(): { value: number; face: string }[] {
  const shown = globalData.getMjconfig()?.table?.faces?.() ?? chosenFaces();
  const values = animals().flatMap(([value]) => (isSign(value) ? value : []));
  return values.sort((a, b) => placeOfSign(a) - placeOfSign(b)).map((value) => ({ value, face: shown[value]! }));
}
