import { globalData } from '../../core/state/GlobalData.ts';
import { hub } from '../../hub.ts';
import type { WindowsOf } from '../../ui/forms/Forms.ts';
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
 * window that shows these two tiles.
 */
export const wildFlipSteps = (panelName: WindowsOf<WildPanel>, readWildTile = readFlip): Steps<mjClientBase> =>
  defineSteps(common, {
    OPT_FAN_LAIZI: {
      // The server waits until all players have seen the wild tile. If the animation takes longer than this on a slow
      // device, the hand continues without waiting for it.
      holdSeconds: MAX_WAIT,
      play: (client, message, isCurrent) => showFlip(client, panelName, readWildTile(message), isCurrent),
    },
    Reconect_SELF: {
      change: (board, message) => {
        const { paiVal: wildValue } = readWildTile(message);
        board.wild = wildValue > 0 ? [wildValue] : [];
      },
      holdSeconds: 0,
      play: async (_client, message) => {
        const wildTile = readWildTile(message);
        if (wildTile.paiVal <= 0) return;
        const panel = await openPanel(panelName);
        panel?.showLeftPai(wildTile);
      },
    },
  });

/** Shows how the wild tile is determined, and stores it. */
async function showFlip(
  client: mjClientBase,
  panelName: WindowsOf<WildPanel>,
  wildTile: WildTile,
  isCurrent?: () => boolean,
): Promise<void> {
  const { board } = client;
  // Not called before the animation shows the wild tile. If the board knew the tile earlier, the marks on the player's
  // own tiles would give it away.
  const storeWildTile = () => {
    board.wild = [wildTile.paiVal];
  };

  const panel = await openPanel(panelName);
  await panel?.showLaizi(wildTile, storeWildTile);
  // Also stored here, because there is no animation if the window couldn't be opened.
  storeWildTile();

  // On a slow device, the hand may have continued before the wild tile was stored, so the display has to be updated
  // here.
  if (!isCurrent?.()) client.align();

  const isPlayer = globalData.mySite >= 0;
  if (isPlayer) client.sendRequest(requests.OPT_FAN_LAIZI, { over: 1 });
}

async function openPanel(name: WindowsOf<WildPanel>): Promise<WildPanel | null> {
  const form = await hub.uiManager.getUiFrmPromise(name);
  form?.show();
  return form;
}
