import { globalData } from '../../core/state/GlobalData.ts';
import { COPIED_FLAG } from '../../table/board/Board.ts';
import { setAsideTiles } from '../../table/board/changes.ts';
import type { MjSoundBase } from '../../table/client/MjSoundBase.ts';
import { mahjongSteps, queuedScoreHandlers } from '../../table/client/mahjongSteps.ts';
import type { mjClientBase } from '../../table/client/mjClientBase.ts';
import { currentOptions } from '../../table/client/roomOf.ts';
import { hideSideWindows } from '../../table/client/sideWindows.ts';
import { defineSteps, extendStep, type Step, type Steps, storeInData } from '../../table/client/steps.ts';
import { beginTurnsWithNotice, handleDraw, showMeld, updateReadyHand } from '../../table/client/turns.ts';
import type { GameDesk } from '../../table/desk/GameDesk.ts';
import { wildFlipSteps } from '../../table/families/wildFlip.ts';
import { type MahjongOptions, mahjongTable } from '../../table/mahjong.ts';
import { showTip } from '../../table/overlays/showTip.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import { requests } from '../../table/protocol/requests.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import { winsStep } from '../../table/shows/showWins.ts';
import { kkfData } from './kkfData.ts';
import { RED_DRAGON, SKIN, type TableKey, WHITE_DRAGON, WILD } from './layingAside.ts';
import { type fkkkf, kkf as messages } from './messages.ts';
import { PUSH_NOTICE, showNotice } from './notices.ts';
import { moveReaders } from './recorded.ts';
import { kkfMjSoundBase } from './voices.ts';

/** How long the rest of the wall is shown, and how long its tiles take to appear, in seconds. */
const [WALL_TIME, APPEAR_TIME] = [3, 1.5];

/**
 * Marks for the wild tile, by the reason why it doubles a win: it is the same as in the previous hand; it is a wind;
 * the dice were equal; it is a 2, 5 or 8.
 */
const WILD_KINDS = [undefined, 'lianlai', 'fenglai', 'baolai', 'jianglai'];

const dataOf = ({ data }: mjClientBase) => data as kkfData;

type WildMessage = Partial<MessageOf<typeof messages.OPT_FAN_LAIZI> & MessageOf<typeof messages.Reconect_SELF>>;

/** Flags of additional skin tiles (bonus tiles): shown without a mark, or with the mark of a wild tile. */
const [PLAIN_FLAG, WILD_LOOK_FLAG] = [0, 1];

/**
 * Returns the wild tile with its kind, and the skin tiles (bonus tiles). Most values have one field name in
 * `OPT_FAN_LAIZI`, which turns up the wild tile, and another in `Reconect_SELF`, which restores the table.
 */
function readWild(message: WildMessage) {
  const wildTile = message.laiz ?? message.LaiziPi2 ?? 0;
  const wildKind = message.IsFengLai ?? 0;
  const turnedTile = message.laizp ?? message.LaiziPi ?? 0;
  const fixedSkin = message.GudingGang ?? message.GuDIngGang ?? RED_DRAGON;

  // The turned tile becomes a skin tile. The red dragon always is one, so another tile replaces it if it is turned up.
  const replacement = message.GudingGang2 ?? WHITE_DRAGON;
  const turnedSkin = turnedTile === RED_DRAGON ? replacement : turnedTile;

  const markedSkins = (message.piziArr ?? []).filter(({ flag }) => flag !== PLAIN_FLAG);
  const skins = new Set([turnedSkin, fixedSkin, ...markedSkins.map(({ pizival }) => pizival)]);
  // 0 stands for a missing tile.
  skins.delete(0);

  return { paiVal: wildTile, piziVal: [...skins], kind: WILD_KINDS[wildKind] };
}

/**
 * Stores the marks of the skin tiles (bonus tiles). If there is a wild tile, the red dragon is one of them, even if the
 * server doesn't list it.
 */
function storeSkins(client: mjClientBase, message: WildMessage): void {
  const data = dataOf(client);
  const { paiVal: wildTile, piziVal: listedSkins } = readWild(message);
  data.skinMarks = new Map();
  if (!wildTile) return;

  const flagBySkin = new Map(message.piziArr?.map(({ pizival, flag }) => [pizival, flag]));
  for (const skin of [...listedSkins, RED_DRAGON]) {
    const flag = flagBySkin.get(skin);
    if (flag !== PLAIN_FLAG) data.skinMarks.set(skin, flag === WILD_LOOK_FLAG ? data.wildMark : 'pi');
  }
}

const asideStep = (code: number): Step<mjClientBase> => ({
  change: setAsideTiles(),
  play: showMeld(code),
  holdSeconds: 1,
});
const kongStep = (id: number): Step<mjClientBase> => ({ ...mahjongSteps[id], ackId: requests.WIN_EFFECTS_INDEX });

/**
 * Applies the hints that the server sent before this offer: which discards would cost the player a lot, and whether the
 * offered win has the highest possible value.
 */
function applyHints(client: mjClientBase, { pSite, optArr }: MessageOf<typeof messages.OPT_OPERLIST>): void {
  if (pSite !== globalData.mySite) return;

  const data = dataOf(client);
  data.warnings = data.nextWarnings;
  data.nextWarnings = [];

  const isWinOffered = optArr.some(({ operCode }) => operCode === Opt_Enum_MJ.OPT_HU);
  if (!isWinOffered) return;

  data.haveJinding = data.nextIsJinding;
  data.nextIsJinding = false;
}

/** Pauses after each of the last draws, so that the player can follow them. */
async function drawSlowly(client: mjClientBase, message: MessageOf<typeof messages.OPT_MO_PAI>): Promise<void> {
  await handleDraw(client, message);
  if (dataOf(client).hailaoing) await client.gameDesk.wait(0.5);
}

/**
 * Shows the rest of the wall among the player's discards for a while, tile by tile, before the settlement covers them.
 */
function showWallRest(client: mjClientBase): Promise<void> | undefined {
  const { leavelPais: wallRest, board } = dataOf(client);
  const ownSeat = board.seats[globalData.mySite];
  if (!ownSeat || !wallRest.length) return undefined;

  const { discards } = ownSeat;
  const wallTiles = wallRest.map(({ paiVal }) => ({ value: paiVal, flag: COPIED_FLAG }));
  const showWallTiles = (count: number) => {
    ownSeat.discards = [...discards, ...wallTiles.slice(0, count)];
    client.align();
  };

  // Adds the tiles one after another, and finally removes all of them.
  const { gameDesk } = client;
  const secondsPerTile = APPEAR_TIME / wallTiles.length;
  for (const index of wallTiles.keys()) {
    gameDesk.scheduleOnce(() => showWallTiles(index + 1), index * secondsPerTile);
  }
  gameDesk.scheduleOnce(() => showWallTiles(0), WALL_TIME);

  return gameDesk.wait(WALL_TIME);
}

function announceLastDraws(client: mjClientBase): void {
  dataOf(client).hailaoing = true;
  showTip('即将开始海捞');
}

/** Updates what the player waits for. These games don't mark the discard after which a win would be worth the most. */
function updateWaits(client: mjClientBase, message: MessageOf<typeof messages.OPT_TINGDATA>): void {
  updateReadyHand(client, message);
  client.data.hand.biggest = [];
}

/**
 * Stores which discards would cost the player a lot. Some servers send this after the list of possible moves, so that
 * it applies to the current move. Others send it before the list.
 */
function storeWarnings(client: mjClientBase, { pai_Arr }: MessageOf<typeof messages.COSTLY_DISCARDS>): void {
  if (client.offer.isOpen) dataOf(client).warnings = pai_Arr;
  else dataOf(client).nextWarnings = pai_Arr;
}

/**
 * Returns the message handlers that the two games with skin tiles (bonus tiles) have in common. `key` is the game whose
 * windows they use.
 */
export function stepsFor(key: TableKey): Steps<mjClientBase> {
  const flipSteps = wildFlipSteps(`uigameLaizi_${key}`, readWild, storeSkins);
  const showWildTile = flipSteps[messages.OPT_FAN_LAIZI]!.play!;

  return defineSteps(messages, {
    OPT_ZHUANGCHU_PAI: { play: beginTurnsWithNotice, holdSeconds: 0 },
    OPT_MO_PAI: { ...mahjongSteps[messages.OPT_MO_PAI], play: drawSlowly, holdSeconds: 2 },
    OPT_HAIDI_LAO: { play: announceLastDraws, holdSeconds: 0, ackId: messages.OPT_HAIDI_LAO, ackAfter: 1 },
    OPT_FAN_LAIZI: {
      ...flipSteps[messages.OPT_FAN_LAIZI],
      holdSeconds: 8,
      play: async (client, message, isCurrent) => {
        // The red dragon is always a skin tile (a bonus tile). If it was turned up, the other skin tile is shown in its
        // place.
        await (client.gameDesk as GameDesk).turnUpWallTile(readWild(message).piziVal[0]!);
        await showWildTile(client, message, isCurrent);
      },
    },
    OPT_MGANG: kongStep(messages.OPT_MGANG),
    OPT_AGANG: kongStep(messages.OPT_AGANG),
    OPT_BGANG: kongStep(messages.OPT_BGANG),
    OPT_TINGDATA: { play: updateWaits, holdSeconds: 0 },
    [SKIN]: asideStep(SKIN),
    [WILD]: asideStep(WILD),
    Reconect_SELF: extendStep(flipSteps[messages.Reconect_SELF], (client, { fanshuArr }) => {
      dataOf(client).userFanNum = fanshuArr;
    }),
    PAYER_NOTICE: {
      play: (client, notice) => {
        if (notice.type === PUSH_NOTICE) dataOf(client).pushing.push(notice.playersite);
        return showNotice(notice, client.gameDesk);
      },
    },
    FANS: storeInData<kkfData, MessageOf<typeof messages.FANS>>(({ FanshuArr }) => ({ userFanNum: FanshuArr })),
    COSTLY_DISCARDS: { play: storeWarnings, holdSeconds: 0 },
    WALL_REST: storeInData<kkfData, MessageOf<typeof messages.WALL_REST>>(({ pai_Arr }) => ({ leavelPais: pai_Arr })),
    // Ignored. In other games, messages with these ids are about whether the banker doubles the stake.
    DISCARD_WAITS: {},
    MORE_UNSHOWN_DRAWS: {},
    OPT_OPERLIST: extendStep(mahjongSteps[messages.OPT_OPERLIST], applyHints),
    // No more tiles are set aside in this hand, so the checkbox for that is hidden.
    OPT_DAOPAI: extendStep(mahjongSteps[messages.OPT_DAOPAI], hideSideWindows),
    Opt_END: {
      play: (client, message) => {
        mahjongSteps[messages.Opt_END]!.play!(client, message);
        return showWallRest(client);
      },
      holdSeconds: WALL_TIME,
    },
  });
}

const commonSteps = stepsFor('kkf');

const steps: Steps<mjClientBase> = defineSteps(messages, {
  ...commonSteps,
  MAXIMUM_WINNER: storeInData<kkfData, MessageOf<typeof messages.MAXIMUM_WINNER>>(({ s_site }) => ({
    jinSite: s_site,
  })),
  MAXIMUM_WIN_OFFER: storeInData<kkfData, MessageOf<typeof messages.MAXIMUM_WIN_OFFER>>(({ s_site, type }) => ({
    nextIsJinding: s_site === globalData.mySite && type === 1,
  })),
  VOICE: {
    play: (_client, { siteId, type }) => void (globalData.gameSound as MjSoundBase).playOper(siteId, type),
    holdSeconds: 0,
  },
  WIN_ANIMATION: winsStep,
  // In other games, this shows testers the hands of the other players. It isn't needed here.
  OTHER_HANDS: {},
  GREAT_HAND: storeInData<kkfData, MessageOf<typeof messages.GREAT_HAND>>((dahuData) => ({ dahuData })),
});

/** Number of the sound clip for a kong. */
const KONG_CLIP = 53;

/** Creates one of the two games with skin tiles (bonus tiles). */
export const kaikoufan = (key: TableKey, options: MahjongOptions & { messages: typeof fkkkf | typeof messages }) =>
  mahjongTable({
    replaces: { UiGameOper: `uigameoper_${key}` },
    sideWindows: [`uigameSelectBupai_${key}`],
    details: `uiGameResult_${key}`,
    replay: 'skins',
    moveReaders,
    calls: { [SKIN]: { sign: 'gang', voice: KONG_CLIP }, [WILD]: { sign: 'gang', voice: KONG_CLIP } },
    ...options,
  });

const [ALL_TILES, CHARACTER_TILES, WIND_TILES] = [136, 36, 16];
function countWallTiles(): number {
  if (!globalData.isAmongFriends()) return ALL_TILES;
  const { noCharacters, noWinds } = currentOptions(4118);
  return ALL_TILES - (noCharacters ? CHARACTER_TILES : 0) - (noWinds ? WIND_TILES : 0);
}

export default kaikoufan('kkf', {
  messages,
  tiles: countWallTiles,
  data: kkfData,
  steps,
  voice: kkfMjSoundBase,
  arrivals: queuedScoreHandlers,
});
