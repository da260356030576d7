import { globalData } from '../../core/state/GlobalData.ts';
import { type TileReveal, tileReveal } from '../../table/families/tileReveal.ts';
import type { kwxData } from './kwxData.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uigameshiykwxmaima: TileReveal;
    uigamefkkwxmaima: TileReveal;
  }
}

/** Tiles that are drawn after a win: each one that hits doubles it. */
export class Horses extends tileReveal({ caption: (hits) => (globalData.gameData as kwxData).horseWords(hits) }) {}
