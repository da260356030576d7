import { globalData } from '../../core/state/GlobalData.ts';
import { hub } from '../../hub.ts';
import type { Board } from '../../table/board/Board.ts';
import { changes } from '../../table/board/changes.ts';
import { showScores } from '../../table/client/end.ts';
import { mahjongSteps } from '../../table/client/mahjongSteps.ts';
import type { mjClientBase } from '../../table/client/mjClientBase.ts';
import { type Steps, withMore } from '../../table/client/steps.ts';
import { claim, discard, draw, ready, win } from '../../table/client/turns.ts';
import { askForStake } from '../../table/families/stakes.ts';
import type { HandScores } from '../../table/handResults.ts';
import { mjTools } from '../../table/mjTools.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import { kwxChanges, layOpen } from './changes.ts';
import type { kwxData, Wait } from './kwxData.ts';
import type { crazy, plain } from './messages.ts';

type Message<Id> = MessageOf<typeof plain, Id>;
type Crazy<Id> = MessageOf<typeof crazy, Id>;
type Client = mjClientBase & { data: kwxData };

/** With so many doublings the win comes out of a chest. */
const CHEST = 6;
/** Seconds for which the coins are seen. */
const COINS = 2;

const aside = (code: 265 | 272) => ({ change: kwxChanges[code], play: claim(code), hold: 2 });

export const kwxSteps: Steps<Client> = {
  110: withMore(mahjongSteps[110], () => hub.uiManager.HideFrm('uigameshiykwxjiapiao')),
  111: { ...mahjongSteps[111], change: kwxChanges[111] },
  115: { play: askForRaise, hold: 0 },
  116: {
    play: ({ data }, { psite, piao }: Message<116>) => void Object.assign(data.raises, { [psite]: piao }),
    hold: 0,
  },
  206: {
    change: changes[206],
    play: (client, message: Message<206>) => {
      hideWaits(client);
      return win(client, message, message.paiArr[0]!.paiOwner === message.pSite ? 'zimo' : undefined);
    },
    hold: 3,
  },
  // The waits come with 310, also those with covered triplets.
  210: {},
  263: { change: kwxChanges[263], play: showHand, hold: 2 },
  265: aside(265),
  272: aside(272),
  300: {
    change: (board: Board, { playerLiangDataArr }: Message<300>) => {
      for (const shown of playerLiangDataArr) layOpen(board, shown);
    },
    play: restoreHands,
    hold: 0,
  },
  301: {},
  304: { play: ({ data }, { piao_arr }: Message<304>) => void Object.assign(data, { raises: piao_arr }), hold: 0 },
  309: { play: drawHorses, hold: 8, ack: 309 },
  310: { play: learnWays, hold: 0 },
  311: {},
  312: { play: ({ data }, { hufen }: Message<312>) => void Object.assign(data, { numbers: hufen }), hold: 0 },
  313: { play: callNames, hold: 3, ack: 313 },
  315: { change: kwxChanges[315], play: draw, hold: 1 },
  398: { play: keepResults, hold: 0 },
  13009: { play: payOut, hold: (scores: HandScores) => COINS + (doublingsOf(scores) >= CHEST ? 5 : 0) },
};

async function askForRaise(client: Client): Promise<void> {
  const { data, gameDesk } = client;
  await gameDesk.wait(1);
  // Otherwise somebody has chosen for him.
  if (data.raises[globalData.mySite] === undefined) await askForStake(client, 'uigameshiykwxjiapiao');
}

// ---- shown hands

/** Some tables tell with each tile how often it counts, others how many are left. */
function waitsOf({
  hupaiArr,
  hucount,
}: {
  hupaiArr: (number | Message<263>['hupaiArr'][number])[];
  hucount?: number[];
}): Wait[] {
  return hupaiArr.map((wait, at) =>
    typeof wait === 'number'
      ? { value: wait, note: hucount ? `${hucount[at]}张` : '' }
      : { value: wait.paiVal, note: `${wait.bei}倍` },
  );
}

export function showWaits({ data }: Client, told: Iterable<[Seat, Wait[]]>): void {
  for (const [seat, waits] of told) data.waits[seat] = waits;
  hub.uiManager.getUiFrm('uigamecjwfkwxhupai', (form) => form.show());
}

function hideWaits({ data }: Client): void {
  data.waits = [];
  hub.uiManager.HideFrm('uigamecjwfkwxhupai');
}

/** The hand falls open before its discard flies. */
async function showHand(client: Client, message: Message<263> | Crazy<263>): Promise<void> {
  const { pSite, daChupaiVal: paiVal, daChupaiflg: paiflg } = message;
  showWaits(client, [[pSite, waitsOf(message)]]);
  void hub.uiManager.get_loaded_ui('UiGameMain')?.show_oper(mjTools.site_2_index(pSite), 261);
  client.gameDesk.layDown(pSite);
  hub.AudioHelper.Self?.playClip('audio_bg://daopai');
  await client.gameDesk.wait(0.3);
  await discard(client, { pSite, paiNum: 1, paiArr: [{ paiVal, paiflg, paiOwner: pSite }], flgReconn: 0 });
}

function restoreHands(client: Client, message: Message<300> & Partial<Crazy<300>>): void {
  const { piaoArr, playerLiangDataArr, playerLiangDataArr1: counts, isshanglou } = message;
  const { data } = client;
  for (const [seat, { piao, piaoOver }] of piaoArr.entries()) if (piaoOver) data.raises[seat] = piao;
  data.isDoubled = isshanglou === 1;
  if (!playerLiangDataArr.length) return;
  const told = playerLiangDataArr.map(
    (hand, at) => [hand.pSite, waitsOf({ ...hand, ...counts?.[at] })] as [Seat, Wait[]],
  );
  showWaits(client, told);
}

// ---- the own hand

function learnWays(client: Client, { pSite, langqiData }: Message<310>): void {
  const { data } = client;
  data.ways = langqiData.map(({ koupaiArr, tingpaiArr: paiArr }) => {
    const [out = 0, ...covered] = koupaiArr.map(({ paiVal }) => paiVal);
    return { out, covered, paiArr };
  });
  const tingArr = data.waysWith([]).map(({ out, paiArr }) => ({ chuPai: out, tingcnt: paiArr.length, paiArr }));
  ready(client, { site: pSite, tingflag: Number(tingArr.length > 0), CandachuNum: tingArr.length, tingArr });
}

// ---- the end

async function drawHorses(_client: Client, { maima_data }: Message<309>): Promise<void> {
  if (!maima_data.length) return;
  const form = await hub.uiManager.getUiFrmPromise('uigameshiykwxmaima');
  form?.show();
  await form?.reveal(maima_data.map(({ paiVal, iszhongma }) => ({ value: paiVal, isHit: iszhongma === 1 })));
}

async function callNames(_client: Client, { huname }: Message<313>): Promise<void> {
  const form = await hub.uiManager.getUiFrmPromise('uigamecjwfkwxbighu');
  form?.show();
  await form?.showHuType({ extradata: huname.join() });
  form?.hide();
}

function keepResults({ data }: Client, results: Message<398>): void {
  data.results = results;
  const scoreArr = results.playArr.map(({ site: pSite, txt_1, txt_2 }) => ({
    pSite,
    strContent: txt_2 ? `${txt_1}:${txt_2}` : '',
    fennumber: 0,
    fenArr: [],
  }));
  data.currSuanfen302 = { zhuangSite: data.currZhuangSite, playerNum: scoreArr.length, scoreArr, showtime: 0 };
}

const doublingsOf = ({ operateinfo = '' }: HandScores): number => Number(operateinfo.split(',')[1] ?? 0);

/** A great win comes out of a chest. */
async function payOut(client: Client, scores: HandScores): Promise<void> {
  const doublings = doublingsOf(scores);
  if (doublings >= CHEST) {
    const won = Math.max(...scores.players.map(({ real_score }) => real_score));
    const form = await hub.uiManager.getUiFrmPromise('uigameshiykwxbaofen');
    form?.show();
    await form?.open(won, doublings);
  }
  await showScores(client, scores);
}
