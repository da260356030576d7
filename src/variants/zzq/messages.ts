/*
 * Defines the messages of the market game, each with its number and the layout of its fields.
 * Tiles, hands and moves are described once and spread into the messages that contain them, so a
 * change to one of these parts affects several messages at once. Requests have a table of their
 * own, because numbers such as 301 and 303 are used in both directions with different fields.
 */
import { common } from '../../table/protocol/common.ts';
import { i8, i16, i32, i64, list, str, u8 } from '../../table/protocol/layouts.ts';
import { defineTableMessages } from '../../table/protocol/TableMessages.ts';

/**
 * tileOf turns these two fields into the value and flag of a MarketTile.
 */
const TILE = { paiVal: i8, paiFlag: i8 };
/**
 * An entry of `aGangInfos` stands for a whole kong, which tilesInRow widens to three places: 11
 * single tiles and one kong give a row of 14.
 */
const HAND = { handNum: i8, handInfos: list(TILE), agNum: i8, aGangInfos: list(TILE) };
/** A player's hand, its name, and what it is worth. */
const WORTH = { pSite: i8, handCount: i8, cardInfo: list(TILE), score: i64, huName: str, canHu: i8, score_1: i64 };
/**
 * Shared by the request and its reply, which adds `ret`. Exchanges use both pairs of tile and
 * index, while a tile taken from a box needs only the first.
 */
const MOVE = { callbackid: i32, act: i8, optPai: i8, optIdx: i8, optPai1: i8, optIdx1: i8 };

// biome-ignore format: a table
export const messages = defineTableMessages({
  OPT_INIT: [101, common.layouts.OPT_INIT],
  OPT_REFLASH_SITE: [104, common.layouts.OPT_REFLASH_SITE],
  ROUND_START: [300, { round: i8, time: i32, maxRound: i8 }],
  /** The response to a move; 0 means that it was made. */
  MOVE_REPLY: [301, { ...MOVE, ret: i8 }],
  ROUND_RESULT: [302, {
    playerNum: u8,
    playerInfos: list({ pSite: i8, ...HAND, score: i64, huName: str, jiesuanfen: i64, rankNum: u8 }),
  }],
  LAST_HAND: [303, { playersite: i8, ...HAND }],
  RECOMMENDED_HANDS: [304, {
    pSite: i8,
    handNum1: i8,
    handInfos1: list(TILE),
    agNum1: i8,
    aGangInfos1: list(TILE),
    huName1: str,
    huBei1: i64,
    handNum2: i8,
    handInfos2: list(TILE),
    agNum2: i8,
    aGangInfos2: list(TILE),
    huName2: str,
    huBei2: i64,
    haveTuiJian: i8,
  }],
  SHOP: [312, { pSite: i8, shopLock: i8, shopCount: i8, cardInfo: list(TILE) }],
  BAG: [313, { pSite: i8, count: i8, paiInfo: list(TILE) }],
  CRYSTALS: [314, { pSite: i8, count: i8 }],
  HAND_STATE: [315, WORTH],
  READY_STATE: [316, { pSite: i8, readyState: i8 }],
  ERROR_TEXT: [317, { pSite: i8, errinfo: str }],
  GRANTED_TILES: [318, WORTH],
  MERGED_TILE: [319, { ...TILE, type: i8, toIndex: i8, moveNum: i8, moveToBagTab: list({ toIndex: i8, ...TILE }) }],
  OPT_RECONECT: [503, {
    now_round: i8,
    max_round: i8,
    code: i16,
    time: i32,
    pSite: i8,
    ...HAND,
    typeScore: i64,
    huName: str,
    canHu: i8,
    score_1: i64,
  }],
});

// biome-ignore format: a table
export const requests = defineTableMessages({ MOVE: [301, MOVE], LAST_HAND: [303, { pSite: i8, playersite: i8 }] });
