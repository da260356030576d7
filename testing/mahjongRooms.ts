import { gameRule } from '../localhall/tables/gameRule.ts';
// Adds the rows of the single games to the table.
import '../localhall/tables.ts';

/** Games that are played without a mahjong hand, and the battle rooms, which have a lobby of their own. */
const OTHER_GAMES: unknown[] = [1001, 4003, 4119, 4124, 4143, 4148];

/** The lowest room in the first rule set of each mahjong game, by game. */
export const mahjongRooms: ReadonlyMap<number, number> = new Map(
  gameRule.rows
    .filter(({ gameid }) => !OTHER_GAMES.includes(gameid))
    .toReversed()
    .map(({ gameid, roomid }) => [gameid as number, (roomid as number[])[0]!]),
);
