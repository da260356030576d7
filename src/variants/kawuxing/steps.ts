import { globalData } from '../../core/state/GlobalData.ts';
import { hub } from '../../hub.ts';
import type { Board } from '../../table/board/Board.ts';
import { changes } from '../../table/board/changes.ts';
import { mahjongSteps } from '../../table/client/mahjongSteps.ts';
import type { mjClientBase } from '../../table/client/mjClientBase.ts';
import { hideSideWindows } from '../../table/client/start.ts';
import { extendStep, type Step, type Steps, storeInData } from '../../table/client/steps.ts';
import { beginTurnsWithNotice, handleDraw, showMeld, updateReadyHand, winAloud } from '../../table/client/turns.ts';
import { askForStake, resumeStakeChoice } from '../../table/families/stakes.ts';
import { mjTools } from '../../table/mjTools.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import { KONG_DRAW_FLAG, kwxChanges, revealHand } from './changes.ts';
import { endSteps } from './end.ts';
import type { kwxData, Wait } from './kwxData.ts';
import type { crazy, plain } from './messages.ts';

type Message<Id> = MessageOf<typeof plain, Id>;
type Crazy<Id> = MessageOf<typeof crazy, Id>;
export type Client = mjClientBase & { data: kwxData };

/** Value of `isshanglou` in a restored table if the dice were equal. */
const DOUBLED_STATE = 2;
const RAISE_WINDOW = 'uigameshiykwxjiapiao';
/**
 * Values of a room's rule: nobody raises, or everybody does in each hand. Otherwise the first hand's raises stay valid.
 */
const [NO_RAISES, EACH_HAND] = [0, 2];
const raisingRule = () => (globalData.entergame?.rule as readonly number[] | undefined)?.[0];

/** After a move, the server may send different triplets that can stay covered, so the old ones are cleared. */
const moveStep = (step: Step | undefined) =>
  extendStep<Client>(step, ({ data }) => Object.assign(data, { allkoupai: [] }));
const asideStep = (code: 265 | 272) =>
  moveStep({ change: kwxChanges[code], play: showMeld(code), holdSeconds: 2, isOptimistic: true });
const kongStep = (code: 203 | 204 | 205) =>
  moveStep({
    ...mahjongSteps[code],
    change: kwxChanges[code],
    play: (client, message: Message<203>) =>
      showMeld(message.paiArr.at(-1)?.paiflg === KONG_DRAW_FLAG ? Opt_Enum_MJ.GANG_SHANG_GANG : code)(client, message),
  });

export const kwxSteps: Steps<Client> = {
  30: { play: beginTurnsWithNotice, holdSeconds: 0 },
  101: { ...mahjongSteps[101], play: beginHand },
  110: extendStep(mahjongSteps[110], () => hub.uiManager.HideFrm(RAISE_WINDOW)),
  111: { ...mahjongSteps[111], change: kwxChanges[111] },
  115: { play: askForRaise, holdSeconds: 0 },
  116: {
    play: handleRaise,
    holdSeconds: 0,
  },
  200: moveStep(mahjongSteps[200]),
  203: kongStep(203),
  204: kongStep(204),
  205: kongStep(205),
  206: {
    change: changes[206],
    play: (client, message: Message<206>) => {
      hideWaits(client);
      return winAloud(client, message);
    },
    holdSeconds: 3,
  },
  // Ignored, because 310 also contains the tiles that the hand waits for, even with covered triplets.
  210: {},
  263: { change: revealHand, play: showHand, holdSeconds: 2 },
  265: asideStep(265),
  272: asideStep(272),
  300: {
    change: (board: Board, { playerLiangDataArr }: Message<300>) => {
      for (const shown of playerLiangDataArr) revealHand(board, shown);
    },
    play: restoreHands,
    holdSeconds: 0,
  },
  301: {},
  304: storeInData<kwxData, Message<304>>(({ piao_arr }) => ({ raises: piao_arr })),
  310: { play: storeWays, holdSeconds: 0 },
  311: storeInData<kwxData, Message<311>>(({ pai_data }) => ({ allkoupai: pai_data.map(({ pai_val }) => pai_val) })),
  312: storeInData<kwxData, Message<312>>(({ hufen }) => ({ userHuNum: hufen })),
  315: { change: kwxChanges[315], play: handleDraw, holdSeconds: 1 },
  501: extendStep(mahjongSteps[501], (client: Client) => {
    hideWaits(client);
    // In friend rooms, the checkbox stays, because it can already be set for the next hand.
    if (globalData.isForCoins()) hideSideWindows();
  }),
  ...endSteps,
};

function beginHand(client: Client, message: Message<101>): unknown {
  const { raises } = client.data;
  const result = mahjongSteps[101]!.play!(client, message);
  const way = raisingRule();
  if (globalData.goldSiteID <= 0 && way && way !== EACH_HAND) client.data.raises = raises;
  return result;
}

/** Whether a player still has to choose their raise. */
const isRaiseMissing = ({ board, raises }: kwxData) => board.seats.some((_, seat) => raises[seat] === undefined);

async function askForRaise(client: Client): Promise<void> {
  const { data, gameDesk } = client;
  // The server only asks if a raise is missing, so a complete set belongs to an earlier hand.
  if (!isRaiseMissing(data)) data.raises = [];
  await gameDesk.wait(1);
  // If the player already has a raise, the server has chosen it for them. If the window is visible, they have already
  // been asked.
  if (data.raises[globalData.mySite] === undefined && !hub.uiManager.getUIVisible(RAISE_WINDOW)) {
    await askForStake(client, RAISE_WINDOW);
  }
}

/**
 * If the server has chosen for the player, their window shows the waiting text. Once everybody has chosen, the window
 * closes.
 */
function handleRaise({ data }: Client, { psite, piao }: Message<116>): void {
  data.raises[psite] = piao;
  if (!isRaiseMissing(data)) hub.uiManager.HideFrm(RAISE_WINDOW);
  else if (psite === globalData.mySite) hub.uiManager.get_loaded_ui(RAISE_WINDOW)?.reload(null);
}

// ---- revealed hands

/** The tiles that a hand waits for, each with the multiple that it would win. */
export const countedWaits = (awaited: Message<263>['hupaiArr']): Wait[] =>
  awaited.map(({ paiVal: value, state, bei }) => ({ value, note: bei > 0 ? `${bei}倍` : '', isGone: !state }));

/** Text for how many tiles of a kind are left, if the server sends that. */
export const formatCount = (count: number | undefined): string =>
  count !== undefined && count >= 0 ? `${count}张` : '';

type RevealedWaits = Pick<Message<263>, 'hupaiArr'> | (Pick<Crazy<263>, 'hupaiArr'> & Partial<Crazy<263>>);

function waitsOf({ hupaiArr, ...fields }: RevealedWaits): Wait[] {
  const [first] = hupaiArr;
  if (typeof first === 'object') return countedWaits(hupaiArr as Message<263>['hupaiArr']);
  const { hucount } = fields as Partial<Crazy<263>>;
  return (hupaiArr as number[]).map((value, index) => ({ value, note: formatCount(hucount?.[index]) }));
}

export function showWaits({ data }: Client, awaited: Iterable<[Seat, Wait[]]>): void {
  for (const [seat, waits] of awaited) data.waits[seat] = waits;
  hub.uiManager.getUiFrm('uigamecjwfkwxhupai', (form) => form.show());
}

/** Removes the awaited tiles: they no longer matter after the first win, or once all hands are revealed. */
function hideWaits({ data }: Client): void {
  data.waits = [];
  hub.uiManager.HideFrm('uigamecjwfkwxhupai');
}

async function showHand(client: Client, message: Message<263> | Crazy<263>): Promise<void> {
  const { pSite } = message;
  showWaits(client, [[pSite, waitsOf(message)]]);
  void hub.uiManager.get_loaded_ui('UiGameMain')?.show_oper(mjTools.site_2_index(pSite), 261);
  client.gameDesk.layDown(pSite);
  hub.AudioHelper.Self?.playClip('audio_bg://daopai');
  await client.gameDesk.wait(0.3);
}

function restoreHands(client: Client, message: Message<300> & Partial<Crazy<300>>): void {
  const { piaoArr, playerLiangDataArr, playerLiangDataArr1: counts, isshanglou } = message;
  const { data } = client;
  // `piaoOver` marks players who still have to choose. If nobody raises, the server sends a 0 for everybody.
  const raised = raisingRule() === NO_RAISES ? [] : piaoArr;
  for (const [seat, { piao, piaoOver }] of raised.entries()) if (!piaoOver) data.raises[seat] = piao;
  const pending = raised.map(({ piaoOver }) => piaoOver);
  resumeStakeChoice(client, RAISE_WINDOW, pending);
  data.isDoubled = isshanglou === DOUBLED_STATE;
  if (!playerLiangDataArr.length || data.isOver) return;
  const awaited = playerLiangDataArr.map(
    (hand, index) => [hand.pSite, waitsOf({ ...hand, ...counts?.[index] })] as [Seat, Wait[]],
  );
  showWaits(client, awaited);
}

// ---- the player's own hand

function storeWays(client: Client, { pSite, langqiData, chu_numArr }: Message<310>): void {
  const { data } = client;
  // Ignores a response that arrives after the hand is over.
  if (data.isOver) return;
  data.ways = langqiData.map(({ koupaiArr, tingpaiArr: paiArr }, index) => {
    const [out = 0, ...covered] = koupaiArr.map(({ paiVal }) => paiVal);
    return { out, covered, paiArr, times: chu_numArr?.[index]?.ting_BeiShu ?? 0 };
  });
  // Uses the first way for each discard. It has no covered triplets, unless the hand was already revealed with some.
  const firstWays = data.ways.filter(({ out }, index, all) => all.findIndex((way) => way.out === out) === index);
  const tingArr = firstWays.map(({ out, paiArr }) => ({ chuPai: out, tingcnt: paiArr.length, paiArr }));
  updateReadyHand(client, { site: pSite, tingflag: Number(tingArr.length > 0), CandachuNum: tingArr.length, tingArr });
}
