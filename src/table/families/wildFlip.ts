import { globalData } from '../../core/state/GlobalData.ts';
import { hub } from '../../hub.ts';
import type { UiFrmBase } from '../../ui/forms/UiFrmBase.ts';
import { flippedChanges } from '../board/changes.ts';
import type { mjClientBase } from '../client/mjClientBase.ts';
import type { Steps } from '../client/steps.ts';
import type { WildPanel } from './wildPanel.ts';

interface Flip {
  laizp: number;
  laiz: number;
}

/** The steps of a table where a tile turned up from the wall makes another one wild; `panel` is its `WildPanel`. */
export const wildFlip = (panel: string): Steps<mjClientBase> => ({
  114: {
    change: flippedChanges[114],
    // The hand goes on meanwhile; the server deals when everybody has seen it.
    hold: 0,
    play: async (client, { laizp, laiz }: Flip) => {
      const form = await open(panel);
      await form?.showLaizi({ paiVal: laiz, piziVal: [laizp] });
      if (globalData.mySite >= 0) client.sendRequest(114, { over: 1 });
    },
  },
  300: {
    change: flippedChanges[300],
    hold: 0,
    play: async (_client, { laiz }: Flip) => {
      if (laiz > 0) (await open(panel))?.showLeftPai(laiz);
    },
  },
});

async function open(name: string): Promise<WildPanel | null> {
  const form = (await hub.uiManager.getUiFrmPromise(name)) as (UiFrmBase & WildPanel) | null;
  form?.show();
  return form;
}
