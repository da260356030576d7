import { RED_DRAGON } from '../../src/battleroom/net/moves.ts';
import { SUITED_VALUES } from '../../src/table/rules/blocks.ts';
import type { HandRules } from '../mahjong/Hand.ts';

export const RULES: HandRules = {
  chow: false,
  winOnDiscard: true,
  undrawnTiles: 0,
  wild: [RED_DRAGON],
  values: [...SUITED_VALUES, RED_DRAGON],
  copies: 8,
  wildKongs: true,
};

/** The deck has four of each of these, which makes eight of every suited tile and twelve dragons. */
export const TILES: readonly number[] = [...SUITED_VALUES, ...SUITED_VALUES, RED_DRAGON, RED_DRAGON, RED_DRAGON];
