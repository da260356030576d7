import { globalData } from '../core/state/GlobalData.ts';
import { app } from '../engine/app.ts';
import type { WindowName } from '../ui/forms/Forms.ts';
import '../table/client/GameEntrance.ts';
import type { TableMessages } from '../table/protocol/TableMessages.ts';
import type { Table } from '../table/table.ts';
import { screen } from '../ui/kit/elements/basic.ts';
import { buildNode } from '../ui/kit/layout.ts';
import { CardClient, type CardSteps } from './client/CardClient.ts';
import { CardData } from './client/CardData.ts';
import { cardMatchSteps } from './client/cardMatchSteps.ts';
import { CardVoice } from './client/voices.ts';
import type { CardGame } from './rules/CardGame.ts';
import { CardTableView, type DeskLook } from './view/CardTableView.ts';

/** Where the coins that the player wins or loses are shown: between their last play and their hand. */
const OWN_AMOUNT_POSITION = [0, -100] as const;
/**
 * The coins that the players at the left and right win or lose are shown this far above the height of the player's own
 * panel.
 */
const AMOUNT_HEIGHT = 67;

/**
 * Returns how texts, emotes and coins are placed for the other players. Texts and emotes appear above the cards that a
 * player has played, coins where there are no cards.
 */
function otherSeatPlaces(ownPanelY: number) {
  const chatOffsetY = 20;
  const emoteOffsetY = 40;
  return {
    1: { chatOffsetY, emoteOffsetY, amountAt: [400, ownPanelY + AMOUNT_HEIGHT] as const },
    // On phones, this player's texts are larger, and their cards are closer.
    2: { chatOffsetY: chatOffsetY + 10, amountAt: [-300, 222] as const },
    3: { chatOffsetY, emoteOffsetY, amountAt: [-400, ownPanelY + AMOUNT_HEIGHT] as const },
  };
}

interface CardTableOptions {
  game: CardGame;
  messages: TableMessages<any>;
  steps: CardSteps;
  look: DeskLook;
  /**
   * Position of the player's own panel. It can't be placed as at a mahjong table, because there are cards in that spot.
   */
  ownPanelAt: readonly [x: number, y: number];
  details?: WindowName;
  data?: typeof CardData;
  client?: typeof CardClient;
  desk?: typeof CardTableView;
  voice?: new () => object;
  /** Windows of this game that replace common ones. */
  replaces?: Record<string, string>;
}

/**
 * Creates the definition of a table for a card game, which the client uses to build the screen and to handle messages.
 */
export function cardTable({
  game,
  messages,
  steps,
  look,
  ownPanelAt,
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
    offersCoins: true,
    fill: () => {
      buildNode(screen({}), 'GameDesk', app.scene.canvas).addComponent(desk, { look });
    },
    isNotMahjong: true,
    hasAssistantBesideStrip: true,
    places: {
      0: { at: ownPanelAt, shape: 'wide', freeAreaAt: [102, 0], amountAt: OWN_AMOUNT_POSITION },
      ...otherSeatPlaces(ownPanelAt[1]),
    },
    replaces: { UiGameSetting: 'UiPokerSetting', uiGamediss: 'UiPokerDiss', ...replaces },
    details,
    hasRecords: true,
    paysAfterHand: true,
  };
}
