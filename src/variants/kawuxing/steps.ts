import { globalData } from '../../core/state/GlobalData.ts';
import { hub } from '../../hub.ts';
import type { Board } from '../../table/board/Board.ts';
import { changes } from '../../table/board/changes.ts';
import { mahjongSteps } from '../../table/client/mahjongSteps.ts';
import type { mjClientBase } from '../../table/client/mjClientBase.ts';
import { hideSideWindows } from '../../table/client/start.ts';
import { defineSteps, extendStep, type Step, type Steps, storeInData } from '../../table/client/steps.ts';
import { beginTurnsWithNotice, handleDraw, showMeld, updateReadyHand, winAloud } from '../../table/client/turns.ts';
import { askForStake, resumeStakeChoice } from '../../table/families/stakes.ts';
import { mjTools } from '../../table/mjTools.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import { KONG_DRAW_FLAG, kwxChanges, revealHand } from './changes.ts';
import { endSteps } from './end.ts';
import type { kwxData, Wait } from './kwxData.ts';
import { type crazy, plain } from './messages.ts';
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
const asideStep = (code: number) =>
  moveStep({ change: kwxChanges[code], play: showMeld(code), holdSeconds: 2, isOptimistic: true });
const kongStep = (code: number) =>
  moveStep({
    ...mahjongSteps[code],
    change: kwxChanges[code],
    play: (client, message: MessageOf<typeof plain.OPT_MGANG>) =>
      showMeld(message.paiArr.at(-1)?.paiflg === KONG_DRAW_FLAG ? Opt_Enum_MJ.GANG_SHANG_GANG : code)(client, message),
  });

export const kwxSteps: Steps<Client> = {
  ...defineSteps(plain, {
    OPT_ZHUANGCHU_PAI: { play: beginTurnsWithNotice, holdSeconds: 0 },
    OPT_INIT: { ...mahjongSteps[plain.OPT_INIT], play: beginHand },
    OPT_FA_PAI: extendStep(mahjongSteps[plain.OPT_FA_PAI], () => hub.uiManager.HideFrm(RAISE_WINDOW)),
    OPT_MO_PAI: { ...mahjongSteps[plain.OPT_MO_PAI], change: kwxChanges[plain.OPT_MO_PAI] },
    OPT_JIA_PIAO: { play: askForRaise, holdSeconds: 0 },
    OPT_NOTICE_PIAO: {
      play: handleRaise,
      holdSeconds: 0,
    },
    OPT_CHU_PAI: moveStep(mahjongSteps[plain.OPT_CHU_PAI]),
    OPT_MGANG: kongStep(plain.OPT_MGANG),
    OPT_AGANG: kongStep(plain.OPT_AGANG),
    OPT_BGANG: kongStep(plain.OPT_BGANG),
    OPT_HU: {
      change: changes[plain.OPT_HU],
      play: (client: Client, message) => {
        hideWaits(client);
        return winAloud(client, message);
      },
      holdSeconds: 3,
    },
    // Ignored, because 310 also contains the tiles that the hand waits for, even with covered triplets.
    OPT_TINGDATA: {},
    REVEALED_HAND: { change: revealHand, play: showHand, holdSeconds: 2 },
    BU_PAI: asideStep(plain.BU_PAI),
    OPT_BUHUA_DUO: asideStep(plain.OPT_BUHUA_DUO),
    Reconect_SELF: {
      change: (board: Board, { playerLiangDataArr }) => {
        for (const shown of playerLiangDataArr) revealHand(board, shown);
      },
      play: restoreHands,
      holdSeconds: 0,
    },
    EQUAL_DICE: {},
    EARLIER_RAISES: storeInData<kwxData, MessageOf<typeof plain.EARLIER_RAISES>>(({ piao_arr }) => ({
      raises: piao_arr,
    })),
    REVEAL_OPTIONS: { play: storeWays, holdSeconds: 0 },
    COVERABLE_TILES: storeInData<kwxData, MessageOf<typeof plain.COVERABLE_TILES>>(({ pai_data }) => ({
      allkoupai: pai_data.map(({ pai_val }) => pai_val),
    })),
    WIN_MULTIPLIERS: storeInData<kwxData, MessageOf<typeof plain.WIN_MULTIPLIERS>>(({ hufen }) => ({
      userHuNum: hufen,
    })),
    OPT_FAPAI_BUHUA: { change: kwxChanges[plain.OPT_FAPAI_BUHUA], play: handleDraw, holdSeconds: 1 },
    OPT_DAOPAI: extendStep(mahjongSteps[plain.OPT_DAOPAI], (client: Client) => {
      hideWaits(client);
      // In friend rooms, the checkbox stays, because it can already be set for the next hand.
      if (globalData.isForCoins()) hideSideWindows();
    }),
  }),
  ...endSteps,
};

function beginHand(client: Client, message: MessageOf<typeof plain.OPT_INIT>): unknown {
  const { raises } = client.data;
  const result = mahjongSteps[plain.OPT_INIT]!.play!(client, message);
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
function handleRaise({ data }: Client, { psite, piao }: MessageOf<typeof plain.OPT_NOTICE_PIAO>): void {
  data.raises[psite] = piao;
  if (!isRaiseMissing(data)) hub.uiManager.HideFrm(RAISE_WINDOW);
  else if (psite === globalData.mySite) hub.uiManager.get_loaded_ui(RAISE_WINDOW)?.reload(null);
}

// ---- revealed hands

/** The tiles that a hand waits for, each with the multiple that it would win. */
export const countedWaits = (awaited: MessageOf<typeof plain.REVEALED_HAND>['hupaiArr']): Wait[] =>
  awaited.map(({ paiVal: value, state, bei }) => ({ value, note: bei > 0 ? `${bei}倍` : '', isGone: !state }));

/** Text for how many tiles of a kind are left, if the server sends that. */
export const formatCount = (count: number | undefined): string =>
  count !== undefined && count >= 0 ? `${count}张` : '';

type RevealedWaits =
  | Pick<MessageOf<typeof plain.REVEALED_HAND>, 'hupaiArr'>
  | (Pick<MessageOf<typeof crazy.REVEALED_HAND>, 'hupaiArr'> & Partial<MessageOf<typeof crazy.REVEALED_HAND>>);

function waitsOf({ hupaiArr, ...fields }: RevealedWaits): Wait[] {
  const [first] = hupaiArr;
  if (typeof first === 'object') return countedWaits(hupaiArr as MessageOf<typeof plain.REVEALED_HAND>['hupaiArr']);
  const { hucount } = fields as Partial<MessageOf<typeof crazy.REVEALED_HAND>>;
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

async function showHand(
  client: Client,
  message: MessageOf<typeof plain.REVEALED_HAND> | MessageOf<typeof crazy.REVEALED_HAND>,
): Promise<void> {
  const { pSite } = message;
  showWaits(client, [[pSite, waitsOf(message)]]);
  void hub.uiManager.get_loaded_ui('UiGameMain')?.show_oper(mjTools.site_2_index(pSite), Opt_Enum_MJ.LIANG_DAO);
  client.gameDesk.layDown(pSite);
  hub.AudioHelper.Self?.playClip('audio_bg://daopai');
  await client.gameDesk.wait(0.3);
}

function restoreHands(
  client: Client,
  message: MessageOf<typeof plain.Reconect_SELF> & Partial<MessageOf<typeof crazy.Reconect_SELF>>,
): void {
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

function storeWays(client: Client, { pSite, langqiData, chu_numArr }: MessageOf<typeof plain.REVEAL_OPTIONS>): void {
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
