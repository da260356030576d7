/*
 * Opens the variant's windows over an example table for screenshots, without playing a hand. Every
 * entry of `shots` first awaits `showTable`, which fills the shared session with made-up data, and
 * then opens its window with fixed content. Windows that close by themselves need special care,
 * because the picture has to be taken while they are visible.
 */
import { D } from '../../core/config/D.ts';
import { setSession } from '../../demo/setSession.ts';
import { hub } from '../../hub.ts';
import { ruleWith } from '../../services/rooms/roomOptions.ts';
import { tileValues } from '../../table/board/notation.ts';
import { createExampleBoard, showBoard } from '../../table/exampleTable.ts';
import type { WildPanel } from '../../table/families/wildPanel.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import { showForm } from '../../ui/forms/showForm.ts';
import type { ChickenCount } from './ChickenCount.ts';
import { CHICKEN } from './chickens.ts';
import table, { gyzjData } from './table.ts';

/**
 * A hand in progress. The opposite player has declared a ready hand, and another player has claimed the chicken (bonus
 * tile) that they discarded.
 */
async function showTable(): Promise<void> {
  await showBoard(createExampleBoard());

  const data = Object.assign(new gyzjData(), { board: createExampleBoard(), raises: [2, 0, 4, 1], currZhuangSite: 0 });
  // Seat 1 has an unclaimed plain chicken. Seat 2 has a plain one that was claimed and a
  // black-boned one that wasn't, so both kinds of label appear.
  Object.assign(data.chickens[1]!, { charged: 1 });
  Object.assign(data.chickens[2]!, { claimed: 1, blackCharged: 1 });
  // Here 0 means that the hand is declared, as in `ownChanges`, so it must not be read as false.
  data.board.seats[2]!.declared = 0;
  for (const tile of data.board.seats.flatMap((seat) => seat.discards)) if (tile.value === 10) tile.flag = CHICKEN;

  const deskPlayers = ['清风明月入怀来', '老王', '小李', '阿秀'].map((nick, site) => ({
    uid: site + 1,
    site,
    score: 12_000,
    nick,
  }));
  const roomrule = ruleWith(4133, { asksToRaise: 1 });
  const room = { rulename: '贵阳捉鸡', roomname: '新手场', golddeposit: 50, roomrule };

  // The key must equal the `goldSiteID` of the session below.
  D.roomRule = { 1263: room as any };
  setSession({ gameData: data, gameClient: table.makeClient(), deskPlayers, goldSiteID: 1263 });
  showForm('UiGameUser');
}

/**
 * Builds an operation as the server would offer it, with one entry per tile: `3333筒` becomes four
 * entries with the same value.
 */
const option = (operCode: number, text: string) => ({
  operCode,
  flgAuto: 0,
  paiNum: 0,
  paiArr: tileValues(text).map((paiVal) => ({ paiVal, paiflg: 0 })),
});

/**
 * The chickens (bonus tiles) of all players at the end of a hand. The first player has as many as the window can show.
 */
const result = {
  playerArr: [2, 1, 0, 0].map((isTing, pSite) => ({ pSite, isTing })),
  otherData: [0, 1, 2, 3].map((siteid) => ({
    siteid,
    jipaiData: tileValues(siteid ? '1条 8筒 7筒' : '1条 8筒 7筒 1万 2万 3万 4万 5万 6万 7万').map((paiVal, at) => ({
      paiVal,
      paiNum: 1 + (at % 3),
      paiflg: [8, 12, 0][at] ?? 0,
    })),
  })),
  siteid: 1,
  isHu: 1,
};

export const shots = {
  uigyzjjiapiao: async () => {
    await showTable();
    showForm('uigyzjjiapiao', () => {});
  },
  uigamegyzjoper: async () => {
    await showTable();

    const form = await hub.uiManager.getUiFrmPromise('uigamegyzjoper' as 'UiGameOper');
    // The callback does nothing, so choosing an operation has no effect here.
    form!.ask_oper_select(
      [
        option(Opt_Enum_MJ.OPT_BAOTING, '1条'),
        option(Opt_Enum_MJ.OPT_BAOTING, '4筒'),
        option(Opt_Enum_MJ.OPT_AGANG, '3333筒'),
      ],
      () => {},
    );
  },
  uigamefanji: async () => {
    await showTable();
    const form = (await hub.uiManager.getUiFrmPromise('uigamefanji'))!;
    // Keeps the window open for the screenshot; it would otherwise close after a few seconds.
    form.hide = () => {};
    // Not awaited, because `fill` ends only after the display time. The first player's ten
    // chickens take two lines, so that plate is scaled to 0.76, while three chickens fit on one
    // line at full size. The second chicken has flag 12 and `paiNum` 2, so its name `金乌骨责任鸡` is
    // broken before `责任鸡` and it shows `×2`.
    void form.fill(result as unknown as Parameters<ChickenCount['fill']>[0]);
  },
  uigamejieff: async () => {
    await showTable();
    // Not awaited, because the window hides itself when the run ends. The picture has to show the
    // hen on its way.
    void (await hub.uiManager.getUiFrmPromise('uigamejieff'))!.run({ isClaimed: true, isBlack: true });
  },
  uigameFanjitip_gyzj: async () => {
    await showTable();
    const form = (await hub.uiManager.getUiFrmPromise('uigameFanjitip_gyzj')) as unknown as WildPanel & {
      show(): void;
    };
    form.show();
    void form.showLaizi({ paiVal: 38, piziVal: [37] });
  },
};
