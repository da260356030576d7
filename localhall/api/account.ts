import { identityError, maskedCard } from '../../src/hall/start/identity/identityRules.ts';
import { type ApiCall, type ApiCalls, BANNED, deny, LOG_IN_AGAIN, SHOW_TEXT } from '../apiCall.ts';
import type { HallServer } from '../HallServer.ts';
import { addAndShowItems } from '../handlers/bagItems.ts';
import { PHONE, type Player, seconds } from '../Players.ts';
import { isPhoneOwner, redeemCode, sendCode } from '../phone.ts';
import { rewardOf } from '../rewards.ts';
import { PHONE_REWARD } from '../tables/globalConfig.profile.ts';

/** The maximum length of names and accounts. */
const MAX_LENGTH = 100;
/** The `loginType` of clients that have signed in before. */
const REFRESH = '1';
/** The reward for entering a real name and ID number for the first time: a row of `rewardConfig`. */
const IDENTITY_REWARD = 301;

export const calls: ApiCalls = {
  logIn: login,
  sendLoginCode: ({ hall, fields }) => (sendCode(hall, fields.tel) ? {} : deny(SHOW_TEXT, '手机号输入错误')),
  verifyIdentity: saveIdentity,
  bindPhone: bindPhone,
  // A real server asks the mini-game platform whose login code this is.
  getPlatformIds: ({ fields }) => ({ data: { openid: fields.jscode, unionid: fields.jscode, session_key: '' } }),
};

/**
 * Signs in. An unknown account is created. A client that has signed in before only refreshes its session, for which it
 * sends the password of the last login.
 */
function login({ hall, fields }: ApiCall): object {
  const account = String(fields.account || fields.openid || '');
  const regType = String(fields.regType ?? '');
  if (!account) return deny(SHOW_TEXT, '账号不能为空');
  if (account.length > MAX_LENGTH) return deny(SHOW_TEXT, '账号过长');

  const isPhone = regType === PHONE;
  const existing = isPhone ? hall.players.findByPhone(account) : hall.players.findAccount(regType, account);
  if (existing?.ban && existing.ban.ban_time > seconds()) return deny(BANNED, JSON.stringify(existing.ban));

  const isRefresh = fields.loginType === REFRESH;
  if (existing && isRefresh) {
    if (!hall.players.matchesPassword(existing, fields.userPwd)) return deny(LOG_IN_AGAIN, '请重新登录');
    return openSession(hall, existing, fields.userPwd);
  }

  if (isPhone && !redeemCode(hall, account, fields.telCode)) {
    // A refresh only gets here if the account no longer exists.
    return isRefresh ? deny(LOG_IN_AGAIN, '请重新登录') : deny(SHOW_TEXT, '验证码错误');
  }

  const player = existing ?? hall.players.createPlayer(regType, account);

  return openSession(hall, player, hall.players.issuePassword(player));
}

function openSession(hall: HallServer, player: Player, user_pwd: string): object {
  const { user_id, reg_type, account: user_name } = player;
  const session = hall.players.openSession(player);
  return { data: { user_id, ...session, reg_type, user_name, user_pwd } };
}

/** Stores the player's real name and ID number. Doing so for the first time earns a reward. */
function saveIdentity({ player, hall, fields }: ApiCall): object {
  if (!player) return deny(LOG_IN_AGAIN, '请重新登录');

  const idNumber = String(fields.card);
  const name = String(fields.true_name ?? '');
  const isValid = !identityError(name, idNumber) && name.length <= MAX_LENGTH;
  if (!isValid) return deny(SHOW_TEXT, '身份信息有误');

  const isFirst = !player.identity.id;
  player.identity = { id: maskedCard(idNumber), name };
  if (isFirst) addAndShowItems(hall, player, rewardOf(IDENTITY_REWARD));

  return {};
}

/**
 * Binds a phone number to the player. The account service has already checked the SMS code. A number can only belong to
 * one account.
 */
function bindPhone({ player, hall, fields }: ApiCall): object {
  if (!player) return deny(LOG_IN_AGAIN, '请重新登录');

  const phone = String(fields.phone);
  const owner = hall.players.findByPhone(phone) ?? player;
  if (!isPhoneOwner(hall, phone, fields.account) || owner !== player) return deny(SHOW_TEXT, '该手机号已被使用');

  const isFirst = !player.user.telephone;
  player.user.telephone = phone;
  if (isFirst) addAndShowItems(hall, player, rewardOf(PHONE_REWARD));

  return {};
}
