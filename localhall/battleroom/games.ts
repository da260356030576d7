import { messages } from '../../src/table/flow/messages.ts';
import type { Games } from '../Desk.ts';
import { shuffled } from '../mahjong/MahjongDesk.ts';
import { BattleDesk } from './BattleDesk.ts';
import { RULES, TILES } from './rules.ts';

export const games: Games = {
  4148: (desk) => new BattleDesk(desk, { rules: RULES, messages }, { tiles: shuffled(TILES) }),
};
