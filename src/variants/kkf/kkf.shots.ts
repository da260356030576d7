import { globalData } from '../../core/state/GlobalData.ts';
import { openForm } from '../../demo/shots.ts';
import { app } from '../../engine/app.ts';
import { hub } from '../../hub.ts';
import { tiles } from '../../table/board/notation.ts';
import { GameDesk } from '../../table/desk/GameDesk.ts';
import { showExampleTable } from '../../table/exampleTable.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import { kkfData } from './kkfData.ts';
import { type Notice, showNotice } from './notices.ts';

const option = (operCode: number, ...values: number[]) => ({
  operCode,
  flgAuto: 0,
  paiNum: values.length,
  paiArr: values.map((paiVal) => ({ paiVal, paiflg: 0 })),
});

/**
 * Shows a hand for which the 3筒 was turned up. This tile and the red dragon are skin tiles (bonus tiles), and the 4筒 is
 * wild.
 */
async function showTable(): Promise<void> {
  await showExampleTable(new kkfData(), (data) => {
    Object.assign(data, {
      skinMarks: new Map([34, 5].map((skin) => [skin, 'pi'])),
      pushing: [3],
      userFanNum: [4, 2, 0, 6],
      haveJinding: true,
      jinSite: 1,
      currZhuangSite: 0,
    });

    const { board } = data;
    board.wild = [35];
    board.seats[0]!.hand = tiles('234678条 中 345万 345筒');

    for (const [site, text] of ['3筒 中 4筒', '中中', '', '中 3筒 444筒 中 3筒'].entries()) {
      board.seats[site]!.rows = { flowers: tiles(text) };
    }
  });
  await openForm('uigameSelectBupai_kkf');

  const wildPanel = (await openForm('uigameLaizi_kkf'))!;
  wildPanel.showLeftPai({ paiVal: 35, piziVal: [34, 5], kind: 'lianlai' });
}

/** Shows a notice next to a player at once. It stays on the screen for the screenshot. */
async function showLastingNotice(notice: Notice): Promise<void> {
  await showTable();
  void showNotice(notice, { scheduleOnce: (show) => show(), wait: async () => {} });
  const tip = await hub.uiManager.getUiFrmPromise('uigameOperTips');
  tip!.unscheduleAll();
}

export const shots = {
  kkf: async () => {
    await showTable();
    const panel = (await openForm('uigameoper_kkf'))!;
    panel.ask_oper_select(
      [option(Opt_Enum_MJ.OPT_HU, 35), option(Opt_Enum_MJ.OPT_AGANG, 10, 10, 10, 10), option(Opt_Enum_MJ.OPT_GUO)],
      () => {},
    );
  },
  /** The tiles are dealt, and the rest of the wall stays on the table. */
  kkfWall: async () => {
    await showTable();
    const desk = app.scene.root.componentBelow(GameDesk)!;
    desk.data.currTouzi = [2, 5];
    await desk.play_FapaiAni(Array.from({ length: 53 }, () => ({ paiVal: 0, paiIndex: 0, paiflg: 0, paiOwner: 0 })));
  },
  /** The notice that a player is close to the highest possible value of a win. */
  kkfNotice: () => showLastingNotice({ playersite: 3, type: 10, huase: 0, baosite: 3, baopaiopt: 3 }),
  /** A player has seven skin tiles (bonus tiles), for which all other players pay. */
  kkfSkins: () => showLastingNotice({ playersite: 1, type: 20, huase: 0, baosite: 0, baopaiopt: 3 }),
  kkfRain: () => showLastingNotice({ playersite: 2, type: 2, huase: 0, baosite: 3, baopaiopt: 0 }),
  kkfResult: async () => {
    await showTable();

    const currSuanfen302 = {
      zhuangSite: 0,
      scoreArr: [0, 1, 2, 3].map((pSite) => ({ pSite, strContent: pSite === 3 ? '清一色 碰碰胡:32倍' : '' })),
      scoreArr1: [4, 2, 0, 6].map((fanshu) => ({ fanshu, hu_name: '金顶' })),
      scoreArr2: ['', '', '七皮', ''].map((hu_name, site) => {
        return { IsFengLai: site === 3 ? 3 : 0, baopai: Number(site === 1), fakuan: Number(site === 2), hu_name };
      }),
      lianjin_fanjin: [0, 0, 0, 1],
    };

    Object.assign(globalData.gameData!, { currSuanfen302, huSites: [3] });
    await openForm('uiGameResult_kkf');
  },
};
