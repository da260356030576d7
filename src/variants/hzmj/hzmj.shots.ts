/*
 * Sets up example tables and opens windows on them for screenshots of both red-dragon games. Each
 * entry of `shots` first prepares the data, because the windows and the board read it, and then
 * opens a form or starts an effect. The shots without flowers mostly share `showTable`, and those
 * of birds also share `showBirds`.
 */
import { globalData } from '../../core/state/GlobalData.ts';
import { openForm } from '../../demo/shots.ts';
import { app } from '../../engine/app.ts';
import { tiles } from '../../table/board/notation.ts';
import { GameDesk } from '../../table/desk/GameDesk.ts';
import { showExampleTable } from '../../table/exampleTable.ts';
import type { TileReveal } from '../../table/families/tileReveal.ts';
import { SUITED_VALUES } from '../../table/rules/blocks.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import type { WindowName } from '../../ui/forms/Forms.ts';
import { fkhzmjData } from './flowers.ts';
import { hzmjData, ZHONG } from './table.ts';

/** Shows a table where two players have discarded red dragons. */
const showTable = () =>
  showExampleTable(new hzmjData(), ({ board }) => {
    board.wild = [ZHONG];
    board.seats[0]!.hand = tiles('中中 34678条 345万 345筒');
    // Replaces a discard instead of adding one, so the row keeps its length. Outside tournaments,
    // this dragon alone gives seat 1 a multiplier of 2 ** 1 = 2, and the two of seat 3 give 2 ** 2
    // = 4.
    board.seats[1]!.discards.splice(3, 1, ...tiles('中'));
    board.seats[3]!.discards.splice(2, 2, ...tiles('中中'));
  });

const showBirds = async (name: WindowName, text: string, hits: readonly number[]) => {
  await showTable();
  const form = (await openForm(name)) as unknown as TileReveal;
  // Keeps the birds (bonus tiles) on the screen for the screenshot.
  form.hide = () => {};
  // Not awaited, so the shot doesn't wait for the reveal to end. Hits are matched by value, so
  // equal tiles would all be marked.
  void form.reveal(tiles(text).map(({ value }) => ({ value, isHit: hits.includes(value) })));
};

export const shots = {
  hzmj: async () => {
    await showTable();
    await openForm('uigameOperTips', 0, '打出红中，赢分翻倍！');
  },
  hzmjBirds: () => showBirds('uigamehzmjmaima', '5万 2条 9筒 中', [25, 40, ZHONG]),
  hzmjTip: async () => {
    await showTable();
    const tip = (await openForm('uihallhzmjtip'))!;
    tip.setMessage('打出红中，赢分翻倍！');
  },
  hzmjThrown: async () => {
    await showTable();
    // Seat 3 is one of the two seats to which `showTable` gives red dragons among the discards.
    app.scene.root.componentBelow(GameDesk)!.lights.playDiscardEffect(3);
  },
  hzmjResult: async () => {
    await showTable();
    const playArr = [0, 1, 2, 3].map((site) => ({ site, huName: site ? '' : '对对胡 自摸:8倍' }));
    Object.assign(globalData.gameData!, { currSuanfen398: { playArr }, huSites: [0] });
    await openForm('uiGamehzmjResult');
  },
  /** Four complete sets and a red dragon, which is wild: any tile wins, even another red dragon. */
  hzmjReady: async () => {
    await showExampleTable(new hzmjData(), (data) => {
      Object.assign(data.board.seats[0]!, { hand: tiles('123456789万 345条 中'), drawn: [] });

      // One entry for each suited tile and one for the red dragon, which alone gets `paiflg` 1.
      const waits = [...SUITED_VALUES, ZHONG].map((paiVal) => ({
        paiVal,
        leavenum: 3,
        paiflg: Number(paiVal === ZHONG),
        paiBeiShu: 2,
      }));
      data.canHuArr = { chuPai: 0, tingcnt: waits.length, paiArr: waits };
    });

    const list = (await openForm('uiGamehzmjting'))!;
    list.setbtn_ting(true);
    // Simulates pressing the button without releasing it, so that the list stays open.
    UIEventListener.Get(list.btnting).onPress!(true);
  },
  hzmjBird: () => showBirds('uigamehzmjyiniaoquanzhong', '5万', [25]),
  fkhzmj: () =>
    showExampleTable(new fkhzmjData(), (data) => {
      // This game takes multipliers from here instead of counting discarded dragons. Seat 0 gets
      // the badge ×3, while seat 1 gets none, because a multiplier of 1 has no badge.
      data.userHuNum = [3, 1, 2, 7];
      data.board.wild = [ZHONG];
      data.board.seats[0]!.hand = tiles('春竹 中 34678条 345万 45筒');
      for (const [site, text] of ['夏梅', '', '兰', '秋冬菊中 兰'].entries()) {
        data.board.seats[site]!.rows = { flowers: tiles(text) };
      }
    }),
};
