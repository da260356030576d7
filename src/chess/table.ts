import { app } from '../engine/app.ts';
import { Node } from '../engine/Node.ts';
import '../table/client/GameEntrance.ts';
import { MjSoundBase } from '../table/client/MjSoundBase.ts';
import { mahjongArrivalHandlers } from '../table/client/mahjongSteps.ts';
import { pondWithoutTable } from '../table/desk/pond.ts';
import { roomSteps } from '../table/roomSteps.ts';
import type { Table } from '../table/table.ts';
import { group, image } from '../ui/kit/elements/basic.ts';
import { buildNode } from '../ui/kit/layout.ts';
import { chessSteps } from './chessSteps.ts';
import { chinaxqClient } from './chinaxqClient.ts';
import { chinaxqData } from './chinaxqData.ts';
import { gameDesk_chinaxq } from './gameDesk_chinaxq.ts';
import { messages } from './messages.ts';
import { BESIDE_BOARD, BOARD_SIZE } from './places.ts';

const backdrop = group({}, { pond: image(pondWithoutTable), board: image('art://chess/board', { size: BOARD_SIZE }) });

/** The players' panels are next to the board, above the clocks. */
const places: Table['places'] = {
  0: { at: [490, -180], shape: 'wide', freeAreaAt: [88, 70] },
  2: { at: [-515, 100], shape: 'wide', freeAreaAt: [-88, -158] },
};

export default {
  messages,
  makeData: () => new chinaxqData(),
  makeClient: () => {
    const [steps, arrivals] = roomSteps(chessSteps, mahjongArrivalHandlers);
    // In tournaments, `roomSteps` makes the deal close the notice about the round, because it would cover what players
    // are asked next. Chess players aren't asked anything, so they can read the notice to its end.
    const { STARTING_PIECES } = messages;
    return new chinaxqClient({ ...steps, [STARTING_PIECES]: chessSteps[STARTING_PIECES]! }, arrivals);
  },
  makeVoice: () => new MjSoundBase(),
  fill: (root) => {
    buildNode(backdrop, 'backdrop', app.scene.canvas);
    root.add(new Node('GameDesk')).addComponent(gameDesk_chinaxq);
  },
  isWithoutTrustees: true,
  isNotMahjong: true,
  isWithoutCloth: true,
  // Position of the button that starts the next game: the place of the button for taking back a move, which stays
  // hidden until the player has moved.
  nextAt: [490, 140],
  asideAt: BESIDE_BOARD,
  // Below the opponent's clock, and below the badges and amounts that are shown there.
  jackpotAt: { y: -130 },
  places,
  replaces: { UiGameSetting: 'chinaxqSetting' },
} satisfies Table;
