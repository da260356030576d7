import { globalData } from '../core/state/GlobalData.ts';
import { app } from '../engine/app.ts';
import type { WindowName } from '../ui/forms/Forms.ts';
import '../table/client/GameEntrance.ts';
import type { TableMessages } from '../table/protocol/TableMessages.ts';
import { OWN_AMOUNT_POSITION } from '../table/screens/SeatPlace.ts';
import type { Table } from '../table/table.ts';
import { screen } from '../ui/kit/elements/basic.ts';
import { buildNode } from '../ui/kit/layout.ts';
import { CardClient, type CardSteps } from './client/CardClient.ts';
import { CardData } from './client/CardData.ts';
import { cardMatchSteps } from './client/cardMatchSteps.ts';
import { CardVoice } from './client/voices.ts';
import type { CardGame } from './rules/CardGame.ts';
import { CardTableView, type DeskLook } from './view/CardTableView.ts';

/**
 * Position of another player's texts and sums. Texts appear above the cards that the player has played, sums where
 * there are no cards.
 */
const otherSeatPlace = (...sum: readonly [x: number, y: number]) => ({ chatOffsetY: 20, amountAt: sum });
/** Height of the others' sums above the middle of the player's own panel. */
const SUM_HEIGHT = 67;

interface CardTableOptions {
  game: CardGame;
  messages: TableMessages<any>;
  steps: CardSteps;
  look: DeskLook;
  /**
   * Position of the player's own panel. It can't be placed as at a mahjong table, because there are cards in that spot.
   */
  head: readonly [x: number, y: number];
  details?: WindowName;
  data?: typeof CardData;
  client?: typeof CardClient;
  desk?: typeof CardTableView;
  voice?: new () => object;
  /** Windows of this game that replace common ones. */
  replaces?: Record<string, string>;
}

/** Defines a complete card table. */
export function cardTable({
  game,
  messages,
  steps,
  look,
  head: [x, y],
  details,
  data: Data = CardData,
  client: Client = CardClient,
  desk = CardTableView,
  voice: Voice = CardVoice,
  replaces,
}: CardTableOptions): Table {
  return {
    messages,
    makeData: () => new Data(game.seats),
    makeClient: () => new Client(game, globalData.matchID > 0 ? cardMatchSteps(steps) : steps),
    makeVoice: () => new Voice(),
    doublesForAdverts: true,
    fill: () => {
      buildNode(screen({}), 'GameDesk', app.scene.canvas).addComponent(desk, { look });
    },
    isWithoutTiles: true,
    places: {
      0: { at: [x, y], shape: 'wide', freeAreaAt: [102, 0], amountAt: OWN_AMOUNT_POSITION },
      1: otherSeatPlace(400, y + SUM_HEIGHT),
      2: otherSeatPlace(-300, 222),
      3: otherSeatPlace(-400, y + SUM_HEIGHT),
    },
    replaces: { UiGameSetting: 'UiPokerSetting', uiGamediss: 'UiPokerDiss', ...replaces },
    details,
    hasRecords: true,
  };
}
