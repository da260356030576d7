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

/** Maximum time that the hand waits until the player has seen the wild tile, in seconds. */
const MAX_WAIT = 6;

const readFlip: WildTileReader = ({ laizp, laiz }: Flip) => ({ paiVal: laiz, piziVal: laizp ? [laizp] : [] });

/**
 * Returns the steps of games in which a tile turned up from the wall determines the wild tile. `panelName` is the window
 * that shows both.
 */
export const wildFlipSteps = (panelName: WindowsOf<WildPanel>, readWildTile = readFlip): Steps<mjClientBase> =>
  defineSteps(common, {
    OPT_FAN_LAIZI: {
      // The server continues when everybody has seen the tile, but the hand doesn't wait any longer for a slow device.
      holdSeconds: MAX_WAIT,
      play: async (client, message, isCurrent) => {
        const { board } = client;
        const wildTile = readWildTile(message);
        // The marks on the player's own tiles must not reveal the wild tile earlier.
        const reveal = () => {
          board.wild = [wildTile.paiVal];
        };
        const form = await openPanel(panelName);
        await form?.showLaizi(wildTile, reveal);
        reveal();
        // On a slow device, the hand has already continued, so the display has to be updated here.
        if (!isCurrent?.()) client.align();
        if (globalData.mySite >= 0) client.sendRequest(requests.OPT_FAN_LAIZI, { over: 1 });
      },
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

async function openPanel(name: WindowsOf<WildPanel>): Promise<WildPanel | null> {
  const form = await hub.uiManager.getUiFrmPromise(name);
  form?.show();
  return form;
}
