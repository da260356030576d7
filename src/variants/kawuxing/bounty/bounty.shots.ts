/*
 * Sets up the same example hand for every entry of `shots`; all but the plain table then open a
 * further window. `showTable` runs first in each case, because the later steps read the table's
 * data or use the form it has loaded. `showEndedHand` adds the winner and the scoring to that
 * data. The flags in `planted` and those on the board are separate copies, so change them
 * together.
 */
import { tableData } from '../../../core/state/openTable.ts';
import type { HandResult } from '../../../core/wire/hall/coinRooms.ts';
import { hub } from '../../../hub.ts';
import { tileValues } from '../../../table/board/notation.ts';
import { Opt_Enum_MJ } from '../../../table/protocol/codes.ts';
import { showForm } from '../../../ui/forms/showForm.ts';
import { exampleBoard, showKwx } from '../exampleKwx.ts';
import { bondMultiplier, flagMultiplier } from './bonds.ts';
import { bountyData, type SeatFlags } from './bountyData.ts';
import { RED_FIVE_FLAG } from './redFives.ts';
import bounty from './table.ts';

const toSentTiles = (text: string) => tileValues(text).map((paiVal) => ({ paiVal, paiflg: 0 }));

/** The first bond (set of flags) is complete, the second lacks one flag. */
const planted: SeatFlags = {
  zhanQiNum: 3,
  zhanQidataArr: [55, 56, 57].map((zqVal) => ({ zqVal, zqNum: zqVal === 55 ? 2 : 1 })),
  zhanQiBei: flagMultiplier([55, 55, 56, 57]),
  trammelsBei: bondMultiplier([55, 55, 56, 57]),
  totalBei: 10,
  trammelsNum: 2,
  trammelsArr: [
    { trammelsid: 1, trammelsbei: 2, flags: [55, 56, 57], held: 3 },
    { trammelsid: 2, trammelsbei: 0, flags: [55, 55, 55], held: 2 },
  ].map(({ flags, held, ...bond }) => ({
    ...bond,
    trammelspaiNum: 3,
    trammelspaiArr: flags.map((zqVal, at) => ({ zqVal, zqflg: Number(at < held) })),
  })),
};

/** Shows a hand with several bounties, a red five, and flags among the tiles set aside. */
async function showTable(): Promise<void> {
  const board = exampleBoard();
  const [ownSeat, right] = board.seats;

  ownSeat!.hand = tileValues('3345567条 77条').map((value) => ({ value, flag: 0 }));
  // Index 3 is the first 5 of 3345567. The flag makes a red five only of a 5 of bamboo or dots.
  ownSeat!.hand[3]!.flag = RED_FIVE_FLAG;
  ownSeat!.melds = [{ code: Opt_Enum_MJ.OPT_PENG, tiles: tileValues('333筒').map((value) => ({ value, flag: 0 })) }];
  // These four flags give 1 + 4 = 5, and the completed bond of three different flags doubles that
  // to 10.
  ownSeat!.rows.flowers!.push(...[55, 55, 56, 57].map((value) => ({ value, flag: 0 })));
  right!.rows.flowers = [56].map((value) => ({ value, flag: 0 }));
  // With `ewPaiNum` at 1, the last of the three bounty tiles counts as added by a win. A
  // `totalBei` of 1 gives the third seat no badge, since badges start at 2.
  await showKwx<bountyData>(
    4144,
    bounty,
    (data) =>
      Object.assign(data, {
        xuanshangl_pai: toSentTiles('7条 5条 3筒'),
        ewPaiNum: 1,
        zhanqiInfo: [10, 2, 1].map((totalBei) => ({ ...planted, totalBei })),
        userHuNum: [],
      }),
    board,
  );

  const list = await hub.uiManager.getUiFrmPromise('uigamexsPai');
  list!.show();
  list!.showXsPai_rec();
}

/**
 * The flag brings the multiplier to 4, and the bond that it completes doubles that to 8.
 */
const flag = { opersite: 0, ahanQiVal: 56, extraAddBei: 1, UpdateBei1: 4, triggleBei: 2, UpdateBei2: 8 };

/** Shows the table after the hand has ended. The player has won if `score` is above 0, otherwise another player has. */
async function showEndedHand(score: number): Promise<void> {
  await showTable();
  const data = tableData(bountyData);
  Object.assign(data, { huSites: [score > 0 ? 0 : 1] });
  const scoreArr = [{ pSite: 0, strContent: '清一色 卡五星:1024倍', fennumber: 0, fenArr: [] }];
  data.currSuanfen302 = { zhuangSite: 0, playerNum: 3, scoreArr, showtime: 0 };
}

export const shots = {
  bounty: showTable,
  uigamexsPai: async () => {
    await showTable();
    // Not awaited, so the entry ends without waiting for the reveal. The 9 of dots isn't added to
    // `xuanshangl_pai` here.
    void hub.uiManager.get_loaded_ui('uigamexsPai')!.showXspai(true, toSentTiles('9筒'));
  },
  bountyFlag: async () => {
    await showTable();
    const form = await hub.uiManager.getUiFrmPromise('uigamexskwxuserflg');
    form!.show();
    const { zhanqiInfo: zhanqiArr } = tableData(bountyData);
    void form!.show_data({ ...flag, triggleId: 1, PlayerNum: zhanqiArr.length, zhanqiArr });
  },
  uigamexsZhanqiInfo: async () => {
    await showTable();
    showForm('uigamexsZhanqiInfo', 0);
  },
  uigamexskwxdiss: async () => {
    await showEndedHand(4096);

    // The scores add up to 0: the winner gets 2048 from each of the other two.
    const players = [4096, -2048, -2048].map((real_score, site) => ({
      user_id: 600_000 + site,
      real_score,
      init_score: 12_000,
    }));
    showForm('uiGamediss', () => {}, { players } as unknown as HandResult);
  },
  uigamexskwxresult: async () => {
    await showEndedHand(4096);
    showForm('uigamexskwxresult');
  },
};
