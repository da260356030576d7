import { type ApiCall, type ApiCalls, BANNED, deny, LOG_IN_AGAIN, SHOW_TEXT } from '../apiCall.ts';
import { addAndShowItems } from '../handlers/bagItems.ts';
import { seconds } from '../Players.ts';
import { accountOf, sendCode, takeCode } from '../phone.ts';
import { rewardOf } from '../rewards.ts';
import { PHONE_REWARD } from '../tables/globalConfig.profile.ts';

/** The maximum length of names and accounts. */
const LONGEST = 100;

export const calls: ApiCalls = {
  '1001/1': login,
  '1001/3': ({ hall, fields }) => (sendCode(hall, fields.tel) ? {} : deny(SHOW_TEXT, '手机号输入错误')),
  '1001/5': proveIdentity,
  '1001/16': bindPhone,
};

/** Signs in. An unknown account is created. */
function login({ hall, fields }: ApiCall): object {
  const account = String(fields.account || fields.openid || '');
  const regType = String(fields.regType ?? '');
  if (!account || account.length > LONGEST) return deny(SHOW_TEXT, account ? '账号过长' : '账号不能为空');
  const known = hall.players.findAccount(regType, account);
  if (known?.ban && known.ban.ban_time > seconds()) return deny(BANNED, JSON.stringify(known.ban));
  const refresh = fields.loginType === '1';
  if (refresh && known && !hall.players.isPassword(known, fields.userPwd)) return deny(LOG_IN_AGAIN, '请重新登录');
  if (regType === 'phone' && !(refresh && known) && !takeCode(hall, account, fields.telCode)) {
    return refresh ? deny(LOG_IN_AGAIN, '请重新登录') : deny(SHOW_TEXT, '验证码错误');
  }
  const player = known ?? hall.players.make(regType, account);
  const user_pwd = refresh && known ? fields.userPwd : hall.players.newPassword(player);
  const session = hall.players.open(player);
  return { data: { user_id: player.user_id, ...session, reg_type: regType, user_name: account, user_pwd } };
}

/** Stores the player's real-name record. The first one earns a reward. */
function proveIdentity({ player, hall, fields }: ApiCall): object {
  if (!player) return deny(LOG_IN_AGAIN, '请重新登录');
  const card = String(fields.card);
  const name = String(fields.true_name ?? '');
  if (!/^\d{17}[\dXx]$/.test(card) || !name || name.length > LONGEST) return deny(SHOW_TEXT, '身份信息有误');
  const isFirst = !player.identity.id;
  player.identity = { id: `${card.slice(0, 4)}${'*'.repeat(10)}${card.slice(-4)}`, name };
  if (isFirst) addAndShowItems(hall, player, rewardOf(301));
  return {};
}

/**
 * Binds a phone number to the player. The account service has already checked the code; a number can only belong to one
 * account.
 */
function bindPhone({ player, hall, fields }: ApiCall): object {
  if (!player) return deny(LOG_IN_AGAIN, '请重新登录');
  const phone = String(fields.phone);
  if (fields.account !== accountOf(phone) || hall.players.withPhone(phone)) return deny(SHOW_TEXT, '该手机号已被使用');
  const isFirst = !player.user.telephone;
  player.user.telephone = phone;
  if (isFirst) addAndShowItems(hall, player, rewardOf(PHONE_REWARD));
  return {};
}
