/*
 * Stages this game's windows with sample data, as functions keyed by window name. Each function
 * first awaits `showTable`, which puts up a board and a session with four players, and only then
 * opens its own window. The result window also needs scores, which are added to the session's game
 * data in between.
 */
import { globalData } from '../../core/state/GlobalData.ts';
import { setSession } from '../../demo/setSession.ts';
import { hub } from '../../hub.ts';
import { tileValues } from '../../table/board/notation.ts';
import type { Option } from '../../table/client/offer.ts';
import { createExampleBoard, showBoard } from '../../table/exampleTable.ts';
import type { TileReveal } from '../../table/families/tileReveal.ts';
import type { TimedChoice } from '../../table/families/timedChoice.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import type { WindowsOf } from '../../ui/forms/Forms.ts';
import { openForm, showForm } from '../../ui/forms/showForm.ts';
import { messages } from './messages.ts';
import table, { hunancsData } from './table.ts';

/** Shows the middle of a hand in which some players have raised. */
async function showTable(): Promise<void> {
  await showBoard(createExampleBoard());

  // Raises by seat: `seatMarks` turns 2, 3 and 1 into badges such as 漂2, while seat 1 with 0 gets
  // none.
  const data = Object.assign(new hunancsData(), {
    board: createExampleBoard(),
    raises: [2, 0, 3, 1],
    currZhuangSite: 0,
  });

  const deskPlayers = ['清风明月入怀来', '老王', '小李', '阿秀'].map((nick, site) => ({
    uid: site + 1,
    site,
    score: 12_000,
    nick,
  }));

  // The session is set before the form opens, so that the players and their raises are already in
  // place.
  setSession({ gameData: data, gameClient: table.makeClient(), deskPlayers });
  showForm('uiGamehunancsUser');
}

const showChoice = (windowName: WindowsOf<TimedChoice>, question?: string) => async () => {
  await showTable();
  showForm(windowName, () => {}, undefined, question);
};

/**
 * Hits are matched by value, not by position: '9筒 1条' with the hits '9筒' marks only the first
 * tile. The reveal isn't awaited, so the function returns while it may still be running.
 */
const showReveal = (windowName: WindowsOf<TileReveal>, values: string, hits: string) => async () => {
  await showTable();
  const form = (await openForm(windowName))!;
  void form.reveal(tileValues(values).map((value) => ({ value, isHit: tileValues(hits).includes(value) })));
};

const option = (operCode: number, text: string): Option => ({
  operCode,
  flgAuto: 0,
  paiNum: 0,
  paiArr: tileValues(text).map((paiVal) => ({ paiVal, paiflg: 0 })),
});

export const shots = {
  uihunancsjiapiao: showChoice('uihunancsjiapiao'),
  uihunancshaidi: showChoice('uihunancshaidi'),
  uihunanfirsthu: showChoice('uihunanfirsthu', '起手胡（大四喜 六六顺 缺一色）？'),
  uihunancsgk: showReveal('uihunancsgk', '9筒 1条', '9筒'),
  uihunancshdly: showReveal('uihunancshdly', '5万', ''),
  uihunancszhuoniao: showReveal('uihunancszhuoniao', '5条 1万 3筒 6筒 8万 9条', '5条 1万 9条'),
  uihunancsfirstzhuoniao: async () => {
    await showTable();
    void (await hub.uiManager.getUiFrmPromise('uihunancsfirstzhuoniao'))!.count([3, 1, 0, 2]);
  },
  uihunancsgameoper: async () => {
    await showTable();

    // Both kongs use the same four tiles and differ only in their code: an ordinary one, and one
    // that turns up tiles from the wall.
    const kongs = [option(Opt_Enum_MJ.OPT_AGANG, '3333筒'), option(messages.OPENING_CONCEALED_KONG, '3333筒')];
    const form = await hub.uiManager.getUiFrmPromise('uihunancsgameoper' as 'UiGameOper');
    form!.ask_oper_select(
      [
        option(Opt_Enum_MJ.OPT_HU, '4筒'),
        ...kongs,
        option(Opt_Enum_MJ.OPT_PENG, '444筒'),
        option(Opt_Enum_MJ.OPT_CHI, '345筒'),
      ],
      () => {},
    );
  },
  uihunancsGameResult: async () => {
    await showTable();
    // `handText` splits this at the colon into the patterns and the value 12分. The totals by seat
    // add up to zero: 120 - 48 - 24 - 48.
    const scoreArr = ['碰碰胡 清一色:12分', '', '', ''].map((strContent, pSite) => ({ pSite, strContent }));
    Object.assign(globalData.gameData!, { currSuanfen302: { scoreArr, fen: [120, -48, -24, -48] } });
    showForm('uihunancsGameResult');
  },
};
