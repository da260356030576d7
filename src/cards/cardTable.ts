import { globalData } from '../core/state/GlobalData.ts';
import { app } from '../engine/app.ts';
import '../table/client/GameEntrance.ts';
import type { TableMessages } from '../table/protocol/TableMessages.ts';
import { OWN_SUM } from '../table/screens/SeatPlace.ts';
import type { Table } from '../table/table.ts';
import { screen } from '../ui/kit/elements/basic.ts';
import { make } from '../ui/kit/layout.ts';
import { CardClient, type CardSteps } from './client/CardClient.ts';
import { CardData } from './client/CardData.ts';
import { cardMatchSteps } from './client/cardMatchSteps.ts';
import { CardVoice } from './client/voices.ts';
import type { CardGame } from './rules/CardGame.ts';
import { CardTableView, type DeskLook } from './view/CardTableView.ts';

/** Below what they say lies what they have played; their sums stand where no cards lie. */
const other = (...sum: readonly [x: number, y: number]) => ({ speaks: 20, sum });
/** From the middle of the player's own panel up to the sums above it. */
const ABOVE_HEAD = 67;

export interface CardTableOptions {
  game: CardGame;
  messages: TableMessages<any>;
  steps: CardSteps;
  look: DeskLook;
  /** Where the player's own panel stands: lower than at a desk there are cards. */
  head: readonly [x: number, y: number];
  details?: string;
  data?: typeof CardData;
  client?: typeof CardClient;
  desk?: typeof CardTableView;
  voice?: new () => object;
  /** Windows of its own in place of common ones. */
  replaces?: Record<string, string>;
}

/** A table of cards, complete. */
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
      make(screen({}), 'GameDesk', app.scene.canvas).addComponent(desk, { look });
    },
    isWithoutTiles: true,
    places: {
      0: { at: [x, y], shape: 'wide', free: [102, 0], sum: OWN_SUM },
      1: other(400, y + ABOVE_HEAD),
      2: other(-300, 222),
      3: other(-400, y + ABOVE_HEAD),
    },
    replaces: { UiGameSetting: 'UiPokerSetting', uiGamediss: 'UiPokerDiss', ...replaces },
    details,
    hasRecords: true,
  };
}
