import { cardTable } from '../../cards/cardTable.ts';
import { MjSoundBase } from '../../table/client/MjSoundBase.ts';
import { offers, own } from './buttons.ts';
import { messages } from './messages.ts';
import { DEALING, tileSteps } from './steps.ts';
import { TileClient } from './TileClient.ts';
import { TileData } from './TileData.ts';
import { TileTable } from './TileTable.ts';
import { tileGame } from './tileGame.ts';

/** Dou-Di-Zhu with the tiles of a mahjong table. */
export default cardTable({
  game: tileGame,
  messages,
  steps: tileSteps,
  data: TileData,
  client: TileClient,
  desk: TileTable,
  voice: MjSoundBase,
  head: [-512, -38],
  look: {
    fan: { size: 'narrow', y: 0, spread: () => 0 },
    dealing: DEALING,
    buttons: -38,
    low: { most: 16, buttons: -145 },
    own,
    offers,
    parts: [],
  },
});
