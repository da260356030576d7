import { globalData } from '../../core/state/GlobalData.ts';
import { hub } from '../../hub.ts';
import { optionsOf, Raises } from '../../services/rooms/roomOptions.ts';
import type { Board } from '../../table/board/Board.ts';
import { changes } from '../../table/board/changes.ts';
import { mahjongSteps } from '../../table/client/mahjongSteps.ts';
import type { mjClientBase } from '../../table/client/mjClientBase.ts';
import { hideSideWindows } from '../../table/client/sideWindows.ts';
import { defineSteps, extendStep, type Step, type Steps, storeInData } from '../../table/client/steps.ts';
import {
  beginTurnsWithNotice,
  handleDraw,
  handleOfferWithLight,
  showMeld,
  updateReadyHand,
  winAloud,
} from '../../table/client/turns.ts';
import { askForStake, resumeStakeChoice } from '../../table/families/stakes.ts';
import { mjTools } from '../../table/mjTools.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import { showForm } from '../../ui/forms/showForm.ts';
import { KONG_DRAW_FLAG, kwxChanges, revealHand } from './changes.ts';
import { endSteps } from './end.ts';
import type { kwxData, RevealWay, Wait } from './kwxData.ts';
import { type crazy, plain } from './messages.ts';

export type Client = mjClientBase & { data: kwxData };

/** Value of `isshanglou` in a restored table if the dice were equal. */
const DOUBLED_STATE = 2;
const RAISE_WINDOW = 'uigameshiykwxjiapiao';
const raisingRule = () => optionsOf(4131, (globalData.entergame?.rule ?? []) as readonly number[]).raises;

/**
 * Extends the step of a move: clears the triplets that can stay face down when the hand is revealed. If there are any
 * after this move, the server sends them again.
 */
const moveStep = (step: Step | undefined) =>
  extendStep<Client>(step, ({ data }) => {
    data.allkoupai = [];
  });

const asideStep = (code: number) =>
  moveStep({ change: kwxChanges[code], play: showMeld(code), holdSeconds: 2, isOptimistic: true });

const kongStep = (code: number) =>
  moveStep({
    ...mahjongSteps[code],
    change: kwxChanges[code],
    play: (client, message: MessageOf<typeof plain.OPT_MGANG>) => {
      // A kong with the tile drawn for the previous kong is announced differently.
      const isMadeWithKongDraw = message.paiArr.at(-1)?.paiflg === KONG_DRAW_FLAG;
      const showKong = showMeld(isMadeWithKongDraw ? Opt_Enum_MJ.GANG_SHANG_GANG : code);
      return showKong(client, message);
    },
  });

export const kwxSteps: Steps<Client> = {
  ...defineSteps(plain, {
    OPT_ZHUANGCHU_PAI: { play: beginTurnsWithNotice, holdSeconds: 0 },
    OPT_INIT: { ...mahjongSteps[plain.OPT_INIT], play: beginHand },
    OPT_FA_PAI: extendStep(mahjongSteps[plain.OPT_FA_PAI], () => hub.uiManager.HideFrm(RAISE_WINDOW)),
    OPT_MO_PAI: { ...mahjongSteps[plain.OPT_MO_PAI], change: kwxChanges[plain.OPT_MO_PAI] },
    OPT_JIA_PIAO: { play: askForRaise, holdSeconds: 0 },
    OPT_NOTICE_PIAO: { play: handleRaise, holdSeconds: 0 },
    OPT_CHU_PAI: moveStep(mahjongSteps[plain.OPT_CHU_PAI]),
    OPT_OPERLIST: { play: handleOfferWithLight, holdSeconds: 0 },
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
    // Ignored, because `REVEAL_OPTIONS` contains the same and more.
    OPT_TINGDATA: {},
    REVEALED_HAND: { change: revealHand, play: showHand, holdSeconds: 2 },
    BU_PAI: asideStep(plain.BU_PAI),
    OPT_BUHUA_DUO: asideStep(plain.OPT_BUHUA_DUO),
    Reconect_SELF: {
      change: (board: Board, { playerLiangDataArr }) => {
        for (const revealedHand of playerLiangDataArr) revealHand(board, revealedHand);
      },
      play: restoreHands,
      holdSeconds: 0,
    },
    EQUAL_DICE: {},
    EARLIER_RAISES: storeInData<kwxData, MessageOf<typeof plain.EARLIER_RAISES>>(({ piao_arr }) => ({
      raises: piao_arr,
    })),
    REVEAL_OPTIONS: { play: storeRevealWays, holdSeconds: 0 },
    COVERABLE_TILES: storeInData<kwxData, MessageOf<typeof plain.COVERABLE_TILES>>(({ pai_data }) => ({
      allkoupai: pai_data.map(({ pai_val }) => pai_val),
    })),
    WIN_MULTIPLIERS: storeInData<kwxData, MessageOf<typeof plain.WIN_MULTIPLIERS>>(({ hufen }) => ({
      userHuNum: hufen,
    })),
    OPT_FAPAI_BUHUA: { change: kwxChanges[plain.OPT_FAPAI_BUHUA], play: handleDraw, holdSeconds: 1 },
    OPT_DAOPAI: extendStep(mahjongSteps[plain.OPT_DAOPAI], (client: Client) => {
      hideWaits(client);
      // In friend rooms, the checkbox for setting dragons aside stays, because players can already change it for the
      // next hand.
      if (globalData.isForCoins()) hideSideWindows();
    }),
  }),
  ...endSteps,
};

/** Whether the raises are the same in all hands. This is only possible in friend rooms. */
function doRaisesStayValid(): boolean {
  const rule = raisingRule();
  const isInCoinRoom = globalData.goldSiteID > 0;
  return !isInCoinRoom && !!rule && rule !== Raises.eachHand;
}

/** Begins a hand, which clears the raises. If they are the same in all hands, they are stored again. */
function beginHand(client: Client, message: MessageOf<typeof plain.OPT_INIT>): unknown {
  const earlierRaises = client.data.raises;
  const animation = mahjongSteps[plain.OPT_INIT]!.play!(client, message);
  if (doRaisesStayValid()) client.data.raises = earlierRaises;

  return animation;
}

/** Whether a player still has to choose their raise. */
const isRaiseMissing = ({ board, raises }: kwxData) => board.seats.some((_, seat) => raises[seat] === undefined);

async function askForRaise(client: Client): Promise<void> {
  const { data, gameDesk } = client;
  // The server only asks if a raise is missing, so a complete set belongs to an earlier hand.
  if (!isRaiseMissing(data)) data.raises = [];
  await gameDesk.wait(1);

  const hasServerChosen = data.raises[globalData.mySite] !== undefined;
  const isAlreadyAsked = hub.uiManager.getUIVisible(RAISE_WINDOW);
  if (!hasServerChosen && !isAlreadyAsked) await askForStake(client, RAISE_WINDOW);
}

/**
 * Stores the raise that a player has chosen. Once everybody has chosen, the window closes. If the server has chosen for
 * the player, their window shows the waiting text until then.
 */
function handleRaise({ data }: Client, { psite, piao }: MessageOf<typeof plain.OPT_NOTICE_PIAO>): void {
  data.raises[psite] = piao;

  const haveAllChosen = !isRaiseMissing(data);
  if (haveAllChosen) hub.uiManager.HideFrm(RAISE_WINDOW);
  else if (psite === globalData.mySite) hub.uiManager.get_loaded_ui(RAISE_WINDOW)?.reload(null);
}

// ---- revealed hands

type SentWait = MessageOf<typeof plain.REVEALED_HAND>['hupaiArr'][number];

/** Converts a tile that a hand waits for. Its note is the multiplier of a win with it. */
export const toWait = ({ paiVal: value, state, bei: multiple }: SentWait): Wait => ({
  value,
  note: multiple > 0 ? `${multiple}倍` : '',
  isGone: !state,
});

/** Text for how many tiles of a kind are left, if the server sends that. */
export const formatCount = (count: number | undefined): string =>
  count !== undefined && count >= 0 ? `${count}张` : '';

/**
 * The tiles that a revealed hand waits for, as sent by the server. Some games only send their values and, in `hucount`,
 * how many of each are left.
 */
interface AwaitedTiles {
  hupaiArr: readonly (SentWait | number)[];
  hucount?: readonly number[];
}

function waitsOf({ hupaiArr, hucount }: AwaitedTiles): Wait[] {
  return hupaiArr.map((awaited, index) => {
    const isOnlyValue = typeof awaited === 'number';
    return isOnlyValue ? { value: awaited, note: formatCount(hucount?.[index]) } : toWait(awaited);
  });
}

export function showWaits({ data }: Client, awaited: Iterable<[Seat, Wait[]]>): void {
  for (const [seat, waits] of awaited) data.waits[seat] = waits;
  showForm('uigamecjwfkwxhupai');
}

/** Removes the awaited tiles: they no longer matter after the first win, or once all hands are revealed. */
function hideWaits({ data }: Client): void {
  data.waits = [];
  hub.uiManager.HideFrm('uigamecjwfkwxhupai');
}

/** Shows a player revealing their hand, and which tiles it waits for. */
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

/** Restores the raises, whether the hand counts double, and which tiles the revealed hands wait for. */
function restoreHands(
  client: Client,
  message: MessageOf<typeof plain.Reconect_SELF> & Partial<MessageOf<typeof crazy.Reconect_SELF>>,
): void {
  const { piaoArr, playerLiangDataArr: revealedHands, playerLiangDataArr1: countsOfHands, isshanglou } = message;
  const { data } = client;

  // If the room has no raises, the server nevertheless sends a 0 for everybody.
  if (raisingRule() !== Raises.none) restoreRaises(client, piaoArr);
  data.isDoubled = isshanglou === DOUBLED_STATE;
  if (!revealedHands.length || data.isOver) return;

  // Some games send the number of remaining tiles in a second list.
  const waits = revealedHands.map((hand, index): [Seat, Wait[]] => {
    const handWithCounts = { ...hand, ...countsOfHands?.[index] };
    return [hand.pSite, waitsOf(handWithCounts)];
  });
  showWaits(client, waits);
}

/** Stores the raises that have been chosen. `piaoOver` is set for players who still have to choose. */
function restoreRaises(client: Client, piaoArr: MessageOf<typeof plain.Reconect_SELF>['piaoArr']): void {
  for (const [seat, { piao, piaoOver: isChoosing }] of piaoArr.entries()) {
    if (!isChoosing) client.data.raises[seat] = piao;
  }

  const choosingStates = piaoArr.map(({ piaoOver }) => piaoOver);
  resumeStakeChoice(client, RAISE_WINDOW, choosingStates);
}

// ---- the player's own hand

/**
 * Stores the ways in which the player can reveal their hand. They also say after which discards the hand is ready, so
 * the advice for a ready hand is updated as well.
 */
function storeRevealWays(
  client: Client,
  { pSite, langqiData, chu_numArr }: MessageOf<typeof plain.REVEAL_OPTIONS>,
): void {
  const { data } = client;
  // Ignores a response that arrives after the hand is over.
  if (data.isOver) return;

  data.ways = langqiData.map(({ koupaiArr, tingpaiArr: awaitedTiles }, index) => {
    const [discard = 0, ...covered] = koupaiArr.map(({ paiVal }) => paiVal);
    return { discard, covered, awaitedTiles, multiple: chu_numArr?.[index]?.ting_BeiShu ?? 0 };
  });

  const tingArr = firstWayPerDiscard(data.ways).map(({ discard, awaitedTiles }) => {
    return { chuPai: discard, tingcnt: awaitedTiles.length, paiArr: awaitedTiles };
  });
  updateReadyHand(client, { site: pSite, tingflag: tingArr.length ? 1 : 0, CandachuNum: tingArr.length, tingArr });
}

/** Returns the first way to reveal the hand for each discard, which keeps no triplets face down. */
const firstWayPerDiscard = (ways: readonly RevealWay[]): RevealWay[] =>
  ways.filter((way) => way === ways.find(({ discard }) => discard === way.discard));
