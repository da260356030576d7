/*
 * Builds example tables on which the windows and effects of the element cards can be pictured.
 * Each scene starts with `showElements`, which deals cards to four seats, fills in the skill texts
 * and the price, and opens the side windows. The other scenes then open one more window on top,
 * and those with a short effect repeat it. The scenes must wait for `showElements`, because the
 * later windows need its table and settings.
 */
import { D } from '../../core/config/D.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import type { HandScores } from '../../core/wire/hall/coinRooms.ts';
import { setSession } from '../../demo/setSession.ts';
import { app } from '../../engine/app.ts';
import { clock } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';
import { tiles } from '../../table/board/notation.ts';
import type { mjClientBase } from '../../table/client/mjClientBase.ts';
import { GameDesk } from '../../table/desk/GameDesk.ts';
import { showExampleTable } from '../../table/exampleTable.ts';
import { flhsData } from './flhsData.ts';
import table from './table.ts';

async function showElements(): Promise<void> {
  await showExampleTable(new flhsData(), (data) => {
    data.cards = [
      [1, 0, 2, 1],
      [0, 1, 1, 1],
      [1, 0, 0, 0],
      [0, 0, 2, 0],
    ];
    // Copies `cards` to `shownCards`, which the badges are read from, so the counts must be set
    // first. For another player, [0, 0, 2, 0] gives a single badge: two fire cards.
    data.showAllCards();
    data.board.seats[0]!.rows.won = tiles('7筒 7筒');
  });

  const common = { Maximum: 3, buff_num: 1, buff_up: 200, buff_down: 200 };
  const title = '风：没有听牌时，从接下来的两张牌中摸到更有用的一张';

  D.flhsskill = Object.fromEntries([0, 1, 2, 3].map((flhs_id) => [flhs_id, { ...common, flhs_id, title }]));
  D.flhscost = { [globalData.goldSiteID]: { roomid: globalData.goldSiteID, costtype: 2, costItemCount: 1000 } };

  for (const name of ['uigamehzxlBtns', 'uigameflhsSkill'] as const) {
    const form = await hub.uiManager.getUiFrmPromise(name);
    form!.show();
  }
}

/** Plays an effect every two seconds. Otherwise, it would be over before the picture is taken. */
function repeat(play: () => Promise<void>): void {
  // Nothing waits for the effect to end, so one that lasts longer than two seconds overlaps with
  // the next.
  clock.every(2000, () => void play());
}

export const shots = {
  elements: showElements,
  elementInfo: async () => {
    await showElements();
    (await hub.uiManager.getUiFrmPromise('uigameflhsSkill_cardinfo'))!.showCard(0);
  },
  elementGain: async () => {
    await showElements();
    const gain = (await hub.uiManager.getUiFrmPromise('uigameflhsSkill_get'))!;
    repeat(() => gain.showAni(0, 0, [1, 0, 1, 0]));
  },
  /** The player has won: fireballs fly to the other players, and one of them is protected by a shield. */
  elementFire: async () => {
    await showElements();

    // 102 is `USED_CARD_OFFSET` plus fire (2), and 103 is the offset plus mountain (3), the
    // shield. The winner gets 3600, which is 1200 from each of the other three.
    const players = [102, 0, 103, 0].map((is_pofeng, site) => ({
      user_id: 500001 + site,
      real_score: site ? -1200 : 3600,
      is_pofeng,
    }));

    const client = table.makeClient() as mjClientBase;
    client.gameDesk = app.scene.root.componentBelow(GameDesk)!;
    setSession({ gameClient: client });

    const effects = (await hub.uiManager.getUiFrmPromise('uigameflhsSkill_use'))!;
    repeat(() => effects.showPayment({ players } as HandScores));
  },
  elementFlames: async () => {
    await showElements();
    (await hub.uiManager.getUiFrmPromise('uigameflhsSkill_huo'))!.openHuo([0, 1, 4]);
  },
};
