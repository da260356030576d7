import { phoneError } from '../../src/core/tools/phoneRules.ts';
import { STAMINA } from '../../src/puzzles/shared/propIds.ts';
import { type Handlers, refuse } from '../handler.ts';
import { COINS, DIAMONDS, DOUBLE_CARD } from '../items.ts';
import { redeemCode } from '../phone.ts';
import { multiplyProps } from '../rewards.ts';
import { itemList } from '../tables/itemList.ts';
import { PlayerError } from '../tables/playerErrors.ts';
import { addAndShowItems, hasFreeStamina, isInBag, type Prop, takeItems } from './bagItems.ts';
import { sendMail } from './mails.ts';

/** The content of items that can be opened, which the player gets at once or by mail. */
const OPENED_CONTENTS: Record<number, Prop[] | undefined> = { 921: [{ prop_id: COINS, prop_num: 8888 }] };
const MAILED_CONTENTS: Record<number, Prop[] | undefined> = {
  923: [
    { prop_id: DIAMONDS, prop_num: 20 },
    { prop_id: DOUBLE_CARD, prop_num: 3 },
  ],
};
/** Items that are collected in pieces: how many pieces are needed, and what they become. */
const PIECE_SETS: Record<number, { pieces: number; whole: Prop } | undefined> = {
  922: { pieces: 10, whole: { prop_id: 20004, prop_num: 1 } },
};

/**
 * An item that admits its owner to a televised final. To use it, players enter their phone number and the code that was
 * sent to it.
 */
const FINALIST_TICKET = 7005;

/** The `effectType` of items that top up a phone account. */
const TOPS_UP_PHONE = 6;

/** Whether the player has to enter a phone number for the item. */
const needsPhoneNumber = ({ prop_id }: Prop) =>
  itemList.rows.some((row) => row.itemId === prop_id && row.effectType === TOPS_UP_PHONE);

const contentsOf = (props: readonly Prop[], contents: Record<number, Prop[] | undefined>): Prop[] =>
  props.flatMap(({ prop_id, prop_num }) => multiplyProps(contents[prop_id] ?? [], prop_num));

/** Returns the code that was sent to the player's phone, from the JSON text that they have submitted with it. */
function readCode(contact: string): unknown {
  try {
    return JSON.parse(contact).tel_code;
  } catch {
    return null;
  }
}

export const handlers: Handlers = {
  useItems: ({ hall, player, fields: { prop_info, tel, ver_code = '' } }) => {
    const usesTicket = prop_info.some(({ prop_id }) => prop_id === FINALIST_TICKET);
    if (usesTicket && !redeemCode(hall, tel, readCode(ver_code))) return refuse(PlayerError.WRONG_CODE);
    if (prop_info.some(needsPhoneNumber) && phoneError(tel ?? '')) return refuse(PlayerError.BAD_PHONE);

    const isUsable = prop_info.every(({ prop_id, prop_num }) => isInBag(prop_id) && prop_num > 0);
    if (!isUsable) return refuse(PlayerError.NOT_ENOUGH);

    hall.emitPlayerEvent('using', player, prop_info);
    const consumed = prop_info.filter(({ prop_id }) => prop_id !== STAMINA || !hasFreeStamina(player));
    if (!takeItems(hall, player, consumed)) return refuse(PlayerError.NOT_ENOUGH);

    hall.emitPlayerEvent('used', player, prop_info);
    const opened = contentsOf(prop_info, OPENED_CONTENTS);
    if (opened.length) addAndShowItems(hall, player, opened);

    const mailed = contentsOf(prop_info, MAILED_CONTENTS);
    if (mailed.length)
      sendMail(hall, player, { title: '宝箱奖励', info: '您打开的宝箱里有这些奖励，请查收。', prop_info: mailed });

    return {};
  },

  combineItems: ({ hall, player, fields: { prop_info } }) => {
    const [selected] = prop_info;
    const pieceSet = selected && PIECE_SETS[selected.prop_id];
    if (!pieceSet || selected.prop_num < pieceSet.pieces) return refuse(PlayerError.NOT_ENOUGH);

    const neededPieces = { prop_id: selected.prop_id, prop_num: pieceSet.pieces };
    if (!takeItems(hall, player, [neededPieces])) return refuse(PlayerError.NOT_ENOUGH);

    addAndShowItems(hall, player, [pieceSet.whole]);

    return {};
  },
};
