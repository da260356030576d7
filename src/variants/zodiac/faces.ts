import { globalData } from '../../core/state/GlobalData.ts';
import { storage } from '../../engine/storage.ts';
import type { OwnFaces } from '../../table/tileFaces.ts';

const CHOICE = '12sx_paitype_sel';
/** The signs of the stars are drawn under lower numbers than the animals. */
const APART = 20;

export const showsStars = (): boolean => storage.get(CHOICE) === '1';
export const chooseStars = (on: boolean): void => storage.set(CHOICE, on ? '1' : '0');

const animals = (): [string, number][] =>
  Object.entries(globalData._12xzspecialPaivalMap).map(([value, face]) => [value, Number(face)]);

export const starFaces = (): OwnFaces =>
  Object.fromEntries(animals().map(([value, face]) => [value, `${face - APART}`]));

/** As the player wants them. */
export const chosenFaces = (): OwnFaces =>
  showsStars() ? starFaces() : Object.fromEntries(animals().map(([value, face]) => [value, `${face}`]));

const FIRST_ANIMAL = 120;

/** The place of a sign among the twelve, from the rat on. */
export const placeOfSign = (value: number): number => Number(globalData._12xzspecialPaivalMap[value]) - FIRST_ANIMAL;
