import { globalData } from '../../core/state/GlobalData.ts';
import { hub } from '../../hub.ts';
import { COPIED } from '../../table/board/Board.ts';
import { laidAside } from '../../table/board/changes.ts';
import { mahjongSteps } from '../../table/client/mahjongSteps.ts';
import type { mjClientBase } from '../../table/client/mjClientBase.ts';
import { type Step, type Steps, withMore } from '../../table/client/steps.ts';
import { beginAndTell, claim, draw } from '../../table/client/turns.ts';
import type { GameDesk } from '../../table/desk/GameDesk.ts';
import { wildFlip } from '../../table/families/wildFlip.ts';
import { type MahjongOptions, mahjong } from '../../table/mahjong.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import { openWinners, showWins } from '../../table/shows/showWins.ts';
import { kkfData } from './kkfData.ts';
import { SKIN, WILD } from './layingAside.ts';
import { type fkkkf, kkf as messages } from './messages.ts';
import { type Notice, PUSHES, showNotice } from './notices.ts';

type Message<Id> = MessageOf<typeof messages, Id>;

/** What the red dragon and the white one are. */
const [ZHONG, BAI] = [5, 7];
/** Seconds for which the last tiles are seen. */
const LEFT = 3;

/** Kinds of wild tiles: like the one before, a wind, after equal dice, a 2, 5 or 8. */
const KINDS = [undefined, 'lianlai', 'fenglai', 'baolai', 'jianglai'];

const dataOf = ({ data }: mjClientBase) => data as kkfData;

type Told = Partial<Message<114> & Message<300>>;

/** The flip and a restored table name the same things otherwise. */
function readWild({ laizp, laiz, GudingGang, ...told }: Told) {
  const turned = laizp ?? told.LaiziPi ?? 0;
  const more = told.piziArr?.map(({ pizival }) => pizival) ?? [];
  const skins = [turned === ZHONG ? (told.GudingGang2 ?? BAI) : turned, GudingGang ?? told.GuDIngGang ?? ZHONG];
  return {
    paiVal: laiz ?? told.LaiziPi2 ?? 0,
    piziVal: [...new Set([...skins, ...more])].filter(Boolean),
    kind: KINDS[told.IsFengLai ?? 0],
  };
}

const flip = wildFlip('uigameLaizi_kkf', readWild);
const learnSkins = (client: mjClientBase, message: Told) => {
  dataOf(client).skins = readWild(message).piziVal;
};

const aside = (code: number): Step<mjClientBase> => ({ change: laidAside(), play: claim(code), hold: 1 });
const kong = (id: number): Step<mjClientBase> => ({ ...mahjongSteps[id], ack: 318 });

function takeHints(client: mjClientBase, { pSite }: Message<500>): void {
  if (pSite !== globalData.mySite) return;
  const { warnings = [], haveJinding = false } = dataOf(client).hints;
  Object.assign(client.data, { warnings, haveJinding, hints: {} });
}

/** The last draws are seen one by one. */
async function drawSlowly(client: mjClientBase, message: Message<111>): Promise<void> {
  await draw(client, message);
  if (dataOf(client).hailaoing) await client.gameDesk.wait(0.5);
}

/** What is left of the wall lies with the own discards for a while. */
function showLeft(client: mjClientBase): void {
  const { leavelPais, board } = dataOf(client);
  const own = board.seats[globalData.mySite];
  if (!own || !leavelPais.length) return;
  const { discards } = own;
  own.discards = [...discards, ...leavelPais.map(({ paiVal }) => ({ value: paiVal, flag: COPIED }))];
  client.gameDesk.scheduleOnce(() => {
    own.discards = discards;
    client.align();
  }, LEFT);
}

export const kkfSteps: Steps<mjClientBase> = {
  30: { play: beginAndTell, hold: 0 },
  111: { ...mahjongSteps[111], play: drawSlowly, hold: 2 },
  113: {
    play: (client) => {
      dataOf(client).hailaoing = true;
      hub.UiToast.showToast('即将开始海捞');
    },
    hold: 0,
    ack: 113,
    ackAfter: 1,
  },
  114: withMore(flip[114], (client, message: Message<114>) => {
    learnSkins(client, message);
    void (client.gameDesk as GameDesk).turnUp(message.laizp);
  }),
  203: kong(203),
  204: kong(204),
  205: kong(205),
  [SKIN]: aside(SKIN),
  [WILD]: aside(WILD),
  300: withMore(flip[300], (client, message: Message<300>) => {
    learnSkins(client, message);
    dataOf(client).userFanNum = message.fanshuArr;
  }),
  303: {
    play: (client, message: Notice) => {
      if (message.type === PUSHES) dataOf(client).pushing.push(message.playersite);
      showNotice(message);
    },
    hold: 0,
  },
  304: {
    play: (client, { FanshuArr }: Message<304>) => Object.assign(client.data, { userFanNum: FanshuArr }),
    hold: 0,
  },
  311: {
    play: (client, { pai_Arr: warnings }: Message<311>) => Object.assign(dataOf(client).hints, { warnings }),
    hold: 0,
  },
  317: { play: (client, { pai_Arr }: Message<317>) => Object.assign(client.data, { leavelPais: pai_Arr }), hold: 0 },
  500: withMore(mahjongSteps[500], takeHints),
  502: withMore(mahjongSteps[502], showLeft),
};

const steps: Steps<mjClientBase> = {
  ...kkfSteps,
  312: { play: (client, { s_site }: Message<312>) => Object.assign(client.data, { jinSite: s_site }), hold: 0 },
  315: {
    play: (client, { s_site, type }: Message<315>) => {
      dataOf(client).hints.haveJinding = s_site === globalData.mySite && type === 1;
    },
    hold: 0,
  },
  322: { change: openWinners, play: showWins, hold: 30 },
  340: { play: ({ data }, record: Message<340>) => Object.assign(data, { dahuData: record }), hold: 0 },
};

export const kaikoufan = (options: MahjongOptions & { messages: typeof fkkkf | typeof messages }) =>
  mahjong({
    data: kkfData,
    arrivals: { [Opt_Enum_MJ.Gold_Score]: () => false },
    replaces: { UiGameOper: 'uigameoper_kkf' },
    beside: ['uigameSelectBupai_kkf'],
    details: 'uiGameResult_kkf',
    calls: { [SKIN]: { sign: 'gang', voice: 56 }, [WILD]: { sign: 'gang', voice: 55 } },
    ...options,
  });

export default kaikoufan({ messages, steps });
