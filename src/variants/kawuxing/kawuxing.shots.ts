import { hub } from '../../hub.ts';
import { tiles } from '../../table/board/notation.ts';
import type { TileReveal } from '../../table/families/tileReveal.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import type { WindowName } from '../../ui/forms/Forms.ts';
import { showForm } from '../../ui/forms/showForm.ts';
import { createOption, showKwx, showOffer } from './exampleKwx.ts';
import type { kwxData } from './kwxData.ts';
import type { plainData } from './plainData.ts';
import plain from './table.ts';

const { LIANG_DAO, BU_PAI, QUAN_BU_PAI, OPT_AGANG, OPT_GUO } = Opt_Enum_MJ;

const showTable = (prepare?: (data: plainData) => void) => showKwx(4131, plain, prepare);

/** Shows the horses (tiles drawn after a win), of which all but one hit. */
const showHorses = (name: WindowName) => async () => {
  await showTable((data: kwxData) => Object.assign(data, { horses: { maima_num: 3, init_hufen: 4, hufen: 6 } }));
  const form = (await hub.uiManager.getUiFrmPromise(name)) as unknown as TileReveal;
  form.show();
  void form.reveal(tiles('9条 2筒 中').map(({ value }) => ({ value, isHit: value !== 33 })));
};

export const shots = {
  /** Revealed hands with the tiles that they wait for, and everything that the player can do. */
  kawuxing: async () => {
    await showTable();
    await showOffer([
      [LIANG_DAO, '2筒'],
      [BU_PAI, '中'],
      [BU_PAI, '发'],
      [QUAN_BU_PAI, '中发'],
      [OPT_AGANG, '3333条'],
    ]);
  },
  /** Two kongs, one of which can no longer be made. */
  kawuxingKongs: async () => {
    await showTable((data) =>
      Object.assign(data, { cannotGang_data: [{ ...createOption(OPT_AGANG, '777777条'), zhang: 1 }] }),
    );

    await showOffer([
      [OPT_GUO, ''],
      [OPT_AGANG, '3333条'],
    ]);
    UIEventListener.Get(hub.uiManager.get_loaded_ui('UiGameOper')!.root.child('gang')!).onClick!(null!);
  },
  kawuxingRaise: async () => {
    await showTable();
    showForm('uigameshiykwxjiapiao', () => {});
  },
  kawuxingHorses: showHorses('uigameshiykwxmaima'),
  uigamefkkwxmaima: showHorses('uigamefkkwxmaima'),
  uigamecjwfkwxmaima: showHorses('uigamecjwfkwxmaima'),
  kawuxingNames: async () => {
    await showTable();
    const form = await hub.uiManager.getUiFrmPromise('uigamecjwfkwxbighu');
    form!.show();
    void form!.showHuType({ extradata: '清一色 卡五星 杠上开,,' });
  },
  kawuxingBox: async () => {
    await showTable();
    const form = await hub.uiManager.getUiFrmPromise('uigameshiykwxbaofen');
    form!.show();
    void form!.open({ stake: 50, doublings: 6, won: 6400 });
  },
};
