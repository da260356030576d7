import { cardTable } from '../../cards/cardTable.ts';
import { MjSoundBase } from '../../table/client/MjSoundBase.ts';
import { JACKPOT_BESIDE_PLAYER, type Table } from '../../table/table.ts';
import { offeredButtons, ownButtons } from './buttons.ts';
import { HouNote } from './HouNote.ts';
import { messages } from './messages.ts';
import { Stake } from './Stake.ts';
import { DEALING_SECONDS, tileSteps } from './steps.ts';
import { TileClient } from './TileClient.ts';
import { TileCounter } from './TileCounter.ts';
import { TileData } from './TileData.ts';
import { TileTable } from './TileTable.ts';
import { tileGame } from './tileGame.ts';

/** The card game Dou-Di-Zhu, played with mahjong tiles. */
const table = cardTable({
  game: tileGame,
  messages,
  steps: tileSteps,
  data: TileData,
  client: TileClient,
  desk: TileTable,
  voice: MjSoundBase,
  ownPanelAt: [-512, -48],
  look: {
    fan: { size: 'narrow', y: 0, maxDistance: 0 },
    dealSeconds: DEALING_SECONDS,
    buttonsY: -38,
    smallHand: { maxCards: 16, buttonsY: -145 },
    ownButtons,
    offeredButtons,
    visibleClockSeconds: 5,
    tips: {
      give: '请选择<color=#ffd964>任意</color>三张手牌进行交换...',
      call: '<color=#ffd964>吼牌</color>：一人对三家，倍数翻倍',
    },
    parts: [(desk) => new Stake(desk), (desk, client) => new TileCounter(desk, client), (desk) => new HouNote(desk)],
  },
  replaces: { UiGameSetting: 'UiGameSetting', uiGamediss: 'uiGamemjddzdiss', UiPokerDiss: 'uiGamemjddzdiss' },
});

export default {
  ...table,
  // The strip is above the player's tiles here, and their last play is to its left.
  hasAssistantBesideStrip: false,
  // The user's own panel is directly below the player on the left.
  jackpotAt: JACKPOT_BESIDE_PLAYER,
  places: {
    // The amount that the player wins or loses is shown above the two lines of their hand.
    0: { ...table.places![0]!, amountAt: [0, -66] },
    // The amount of the player on the right is shown between their revealed tiles and the user's own amount.
    1: { amountAt: [205, 3] },
    // Marks and notes next to this player's panel start further to the right, because the user's own panel is below.
    3: { freeAreaAt: [144, -120], amountAt: [-205, 3] },
  },
} satisfies Table;
