import { common, DELAYS, DESK } from '../protocol/common.ts';
import { i8, i16, i32, i64, list, str, u8 } from '../protocol/layouts.ts';

const RECEIVED_TILES = { ruPai1: i8, ruPai2: i8, ruPai3: i8 };
const GIVEN_TILES = { chuPai1: i8, chuPai2: i8, chuPai3: i8 };

/**
 * State of the exchange of three tiles, for a player who reconnects. `changeProcess` is 4 if the exchange is over. The
 * fields for each seat differ by game. Among them are `luanHuan`, the kind of exchange (see `HUAN_SAN_Z`), and `kouPai`:
 * 0 if the player hasn't chosen yet, 1 if they give tiles away, and 2 if they keep their hand.
 */
export const exchangeStateLayout = <Player extends object>(player: Player) => ({
  changeProcess: i8,
  playerNum: i8,
  playerData: list(player),
  saiZi: i8,
  ...GIVEN_TILES,
  ...RECEIVED_TILES,
  tuijianPai1: i8,
  tuijianPai2: i8,
  tuijianPai3: i8,
  isDaque: i8,
  isQingyise: i8,
  typeNum: i8,
  sort_Arr: list(i8),
});

/**
 * Messages of all blood battles. In these games, players exchange three tiles and give up a suit, and the other players
 * play on after a win.
 */
// biome-ignore format: a table
export const bloodMessages = common
  .with({
    OPT_READY: { pSite: i8, ready: i8 },
    OPT_FAN_LAIZI: { laizp: i8, paiIndex: u8, paiflg1: i8, laiz: i8, paiflg2: i8 },
    OPT_TINGDATA: {
      site: i8,
      tingflag: i8,
      CandachuNum: i8,
      tingArr: list({
        chuPai: i8,
        tingcnt: i8,
        paiArr: list({ paiVal: i8, leavenum: i8, paiflg: i8, paiBeiShu: i64 }),
      }),
    },
    /**
     * The exchange: the seats that take part, the die, and the player's own tiles. `swapRoutes.ts` says where the tiles go
     * for each number on the die.
     */
    HUAN_SAN_Z_ANI: [302, {
      changeProcess: i8, huanPlayerNumber: i8, siteArr: list(i8), saiZi: i8, ...RECEIVED_TILES, ...GIVEN_TILES,
    }],
    /**
     * Asks the player for three tiles to exchange. `paiArr` contains the recommended ones. `luanHuanType` is the kind of
     * exchange by seat: its index in `SWAP_KINDS`, which says which tiles are allowed.
     */
    HUAN_SAN_Z: [303, {
      changeProcess: i8,
      playerNum: i8,
      luanHuanType: list(i8),
      tuijianNumber: i8,
      paiArr: list({ paiVal: i8 }),
    }],
    /** A player has chosen tiles to exchange. `isHuan` is 2 if they keep their hand instead. */
    HUAN_SAN_Z_REPLY: [304, { pSite: i8, isHuan: i8 }],
    /**
     * In some games, players throw tiles away before the first discard. These three messages ask for the tiles, report
     * those of one seat, and report those of all seats.
     */
    THROW_TILES_START: [305, {}],
    THROWN_TILES: [306, { site: i8, shuaipaiflag: i8, pai1: i8, flag1: i8, pai2: i8, flag2: i8, pai3: i8, flag3: i8 }],
    ALL_THROWN_TILES: [307, { playerNum: i8, playerData: list({ shuaiPaiNum: i8, paiArr: list(i8) }) }],
    /** A message without content, which the client only has to send back to the server. */
    ECHO_REQUEST: [313, {}],
    PLAY_OPTIONS: [314, { playerNum: i8, wanfaNum: i8, wanfaArr: list(i8) }],
    /**
     * The suits that players have given up. `dqProcess` is a value of `SuitProgress`. `dqFlag` is 1 for players who have
     * chosen, and `dqValue` is their suit: 1 bamboo, 2 characters, 3 dots.
     */
    GIVEN_UP_SUITS: [315, { dqProcess: i8, playerNum: i8, dqArr: list({ dqFlag: i8, dqValue: i8, lastPai: i8 }) }],
    UNUSED_316: [316, {}],
    UNUSED_317: [317, {}],
    /** A message without content, which the client has to confirm when all earlier messages have been shown. */
    SHOWN_REQUEST: [319, {}],
    HAND_TYPES: [388, {
      typeNum: i8,
      playArr: list({ type: i8, linenumber: i8, paiArr: list({ paival: i8, paivalnum: i8 }) }),
    }],
    OPT_RESULT: { playerNum: i8, scoreArr: list({ pSite: i8, fen: i32, change: i32, txt: str }), showtime: i16 },
    /** The whole table, without the thinking time of each player. */
    OPT_RECONECT: { ...DESK, playerNum_hupai: i8, hu_state: list(i8), ...DELAYS },
  })
  .without(
    'DING_ZHUANG', 'OPT_FLOWER', 'OPT_YKXIANG', 'CHAN', 'LAZHUANG_START', 'READY_LIST', 'ZUOZHUANG_START',
    'ZUOZHUANG_END', 'HAND_RANKING', 'SEAT_EVENT', 'TILE_RESULT', 'KONG_TIMES', 'BONUS_COUNTS', 'OTHER_HANDS',
  );

/** Values of `dqProcess`: players are asked which suit they give up, some have chosen one, or all have. */
export const SuitProgress = { ask: 1, chosen: 2, allChosen: 3 } as const;
