import { SUITED_VALUES } from '../../src/table/rules/blocks.ts';
import { messages } from '../../src/variants/flhs/messages.ts';
import type { Games } from '../Desk.ts';
import type { MahjongGame } from '../mahjong/MahjongGame.ts';
import { shuffled } from '../mahjong/Wall.ts';
import { ElementDesk } from './ElementDesk.ts';
import { ElementHand } from './ElementHand.ts';

const flhs: MahjongGame = {
  rules: { chow: false, winOnDiscard: true, undrawnTiles: 0 },
  messages,
  handClass: ElementHand,
  tiles: () => shuffled(SUITED_VALUES),
  eliminatesBrokePlayers: true,
  passesKongs: true,
  // The tiles of a player's first hand. They are arranged so that a forest card finds the tile that the player waits
  // for, and a fire card and two mountain cards change payments. The last text lists the element cards in the order in
  // which they are handed out.
  firstHands: [
    [
      '12345678筒 11万 1248条 9筒 5条 6筒 6万 3筒',
      '234万 35679条 13579筒 1条 9条',
      '567万 13568条 24689筒 2条 8筒',
      '234万 24679条 23571筒 4条 9万',
      '宝猴猪元猪猴元元宝猪',
    ],
  ],
};

export const games: Games = { 4113: (desk) => new ElementDesk(desk, flhs) };
