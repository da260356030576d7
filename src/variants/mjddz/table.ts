import { cardTable } from '../../cards/cardTable.ts';
import { MjSoundBase } from '../../table/client/MjSoundBase.ts';
import type { Table } from '../../table/table.ts';
import { offers, own } from './buttons.ts';
import { HouNote } from './HouNote.ts';
import { messages } from './messages.ts';
import { Stake } from './Stake.ts';
import { DEALING, tileSteps } from './steps.ts';
import { TileClient } from './TileClient.ts';
import { TileCounter } from './TileCounter.ts';
import { TileData } from './TileData.ts';
import { TileTable } from './TileTable.ts';
import { tileGame } from './tileGame.ts';

/** Dou-Di-Zhu with the tiles of a mahjong table. */
const table = cardTable({
  game: tileGame,
  messages,
  steps: tileSteps,
  data: TileData,
  client: TileClient,
  desk: TileTable,
  voice: MjSoundBase,
  head: [-512, -48],
  look: {
    fan: { size: 'narrow', y: 0, most: 0 },
    dealing: DEALING,
    buttons: -38,
    low: { most: 16, buttons: -145 },
    own,
    offers,
    lastSeconds: 5,
    tips: { give: '请选择<color=#ffd964>任意</color>三张手牌进行交换...' },
    parts: [(desk) => new Stake(desk), (desk, client) => new TileCounter(desk, client), (desk) => new HouNote(desk)],
  },
  replaces: { UiGameSetting: 'UiGameSetting', uiGamediss: 'uiGamemjddzdiss', UiPokerDiss: 'uiGamemjddzdiss' },
});

/** The own panel stands below the one at the left: what is won or lost there appears beside them. */
export default { ...table, places: { ...table.places, 3: { sum: [-340, -36] } } } satisfies Table;
