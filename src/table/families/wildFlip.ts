import { globalData } from '../../core/state/GlobalData.ts';
import type { WindowsOf } from '../../ui/forms/Forms.ts';
import { openForm } from '../../ui/forms/showForm.ts';
import type { mjClientBase } from '../client/mjClientBase.ts';
import { defineSteps, type Steps } from '../client/steps.ts';
import { common } from '../protocol/common.ts';
import { requests } from '../protocol/requests.ts';
import type { WildPanel, WildTile } from './wildPanel.ts';

interface Flip {
  laizp: number;
  laiz: number;
}

/** Reads the wild tile from a message about the flip or a restored table. */
type WildTileReader = (message: any) => WildTile;

/** Maximum time that the hand waits for the animation that shows the wild tile, in seconds. */
const MAX_WAIT = 6;

const readFlip: WildTileReader = ({ laizp, laiz }: Flip) => ({ paiVal: laiz, piziVal: laizp ? [laizp] : [] });

/**
 * Returns the steps of games in which a tile turned up from the wall determines the wild tile. `panelName` is the
 * window that shows these two tiles. `storeMore` is called as soon as the wild tile is known, and stores what else the
 * message says about it.
 */
export const wildFlipSteps = (
  panelName: WindowsOf<WildPanel>,
  readWildTile = readFlip,
  storeMore: (client: mjClientBase, message: any) => void = () => {},
): Steps<mjClientBase> =>
  defineSteps(common, {
    OPT_FAN_LAIZI: {
      // The server waits until all players have seen the wild tile. If the animation takes longer than this on a slow
      // device, the hand continues without waiting for it.
      holdSeconds: MAX_WAIT,
      play: (client, message) => showFlip(client, panelName, readWildTile(message), () => storeMore(client, message)),
    },
    Reconect_SELF: {
      change: (board, message) => {
        const { paiVal: wildValue } = readWildTile(message);
        board.wild = wildValue > 0 ? [wildValue] : [];
      },
      holdSeconds: 0,
      play: async (client, message) => {
        storeMore(client, message);
        const wildTile = readWildTile(message);
        if (wildTile.paiVal <= 0) return;
        const panel = await openPanel(panelName);
        panel?.showLeftPai(wildTile);
      },
    },
  });

/** Shows how the wild tile is determined, stores it, and then reports to the server that the player has seen it. */
async function showFlip(
  client: mjClientBase,
  panelName: WindowsOf<WildPanel>,
  wildTile: WildTile,
  storeMore: () => void,
): Promise<void> {
  const { board } = client;
  const storeWildTile = () => {
    board.wild = [wildTile.paiVal];
    storeMore();
  };

  // The panel stores the tile at the moment when the animation shows it. If the board knew it earlier, the marks on the
  // player's own tiles would give it away.
  const panel = await openPanel(panelName);
  await panel?.showLaizi(wildTile, storeWildTile);

  // If the window couldn't be opened, there was no animation, and the tile hasn't been stored yet.
  storeWildTile();
  client.gameDesk.sortWildTiles();

  const isPlayer = globalData.mySite >= 0;
  if (isPlayer) client.sendRequest(requests.OPT_FAN_LAIZI, { over: 1 });
}

async function openPanel(name: WindowsOf<WildPanel>): Promise<WildPanel | null> {
  const form = await openForm(name);
  return form;
}
