import { optionsOf } from '../../src/services/rooms/roomOptions.ts';
import { hasDeclared } from '../../src/table/board/Board.ts';
import { SUITED_VALUES } from '../../src/table/rules/blocks.ts';
import { BLACK, PLAIN, WILD_TILE } from '../../src/variants/gyzj/chickens.ts';
import { messages } from '../../src/variants/gyzj/messages.ts';
import type { Games } from '../Desk.ts';
import { type MahjongGame, type OutgoingMessage, outgoing } from '../mahjong/MahjongGame.ts';
import { shuffled } from '../mahjong/Wall.ts';
import { GuiyangDesk } from './GuiyangDesk.ts';
import { GuiyangHand } from './GuiyangHand.ts';

const wildMessages = (wild: readonly number[]): OutgoingMessage[] =>
  wild.length ? [outgoing(messages.WILD_TILES, { LaiZiInfo: wild.map((PaiVal) => ({ PaiVal, flag: 1 })) })] : [];

const guiyang: MahjongGame<GuiyangHand> = {
  rules: { chow: false, winOnDiscard: true, undrawnTiles: 1, values: SUITED_VALUES, kongsAfterDeclaring: true },
  messages,
  handClass: GuiyangHand,
  tiles: () => shuffled(SUITED_VALUES),
  // Moves don't show the wild tile, which is a rule of the room, nor the chickens (bonus tiles), which most payments are
  // for.
  recordedMessages: [messages.WILD_TILES, messages.FIRST_CHICKEN, messages.CHICKEN_RESULT],
  // A player's first hand: the player declares a ready hand by discarding the 1条, which the player opposite claims.
  // Both 7筒 are chickens (bonus tiles). The hands of the others are so bad that nobody wins earlier.
  firstHands: [
    [
      '1133557799万 77筒 4筒 1条 ? 4筒',
      '1468万 2469条 13689筒',
      '11条 555条 77条 234万 6万 2筒 9条 2条',
      '2469万 2368条 12588筒',
      '6筒',
    ],
  ],
  startMessages: ({ board }) => wildMessages(board.wild),
  restoreMessages: ({ board, raises, undecidedSeats, firstChickens }): OutgoingMessage[] => {
    const isAsking = undecidedSeats.length > 0;
    const playerData = board.seats.map((seat, site) => {
      const ownChickens = firstChickens.filter((chicken) => chicken.seat === site);
      const countOf = (value: number, isClaimed: boolean) =>
        ownChickens.filter((chicken) => chicken.tile.value === value && chicken.isClaimed === isClaimed).length;
      return {
        piao: raises[site],
        baoting: hasDeclared(seat) ? 2 : 0,
        piaofinish: Number(isAsking ? !undecidedSeats.includes(site) : raises.length > 0),
        jiVal: [countOf(PLAIN, false), countOf(BLACK, false), countOf(PLAIN, true), countOf(BLACK, true)],
      };
    });

    const state = outgoing(messages.Reconect_SELF, { playerData, isPiao: Number(isAsking) });
    // The wild tile isn't shown before the deal.
    return isAsking ? [state] : [state, ...wildMessages(board.wild)];
  },
};

const withWild: typeof guiyang = { ...guiyang, rules: { ...guiyang.rules, wild: [WILD_TILE] }, firstHands: undefined };

export const games: Games = {
  4133: (desk) => new GuiyangDesk(desk, optionsOf(4133, desk.plan.rule).wild ? withWild : guiyang),
};
