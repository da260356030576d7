/** The reply to a call of the HTTP API. */
export interface ApiReply<Data> {
  /** 0 if the server did what was requested. */
  status: number;
  /** Says why the server has refused the call. */
  msg?: string;
  data?: Data;
}

/** A call of the operator's HTTP API. `com` and `task` identify it. */
export interface HttpCall<Data = undefined> {
  com: number;
  task: number;
  /** The setting of `AppConfig` with the address of the server. */
  server: 'HTTPREGISTER' | 'HTTPOTHER' | 'HTTPIP';
  options: CallOptions;
  /** Exists only for the compiler: what a successful reply contains. */
  reply?: ApiReply<Data>;
}

interface CallOptions {
  /** How long to wait for the reply, in seconds; 5 by default. */
  seconds?: number;
  /** Whether the reply is plain JSON. All other replies are scrambled. */
  hasPlainReply?: boolean;
}

const call = <Data = undefined>(
  server: HttpCall['server'],
  com: number,
  task: number,
  options: CallOptions = {},
): HttpCall<Data> => ({ com, task, server, options });

/** For calls on which the player waits, and which are rarely repeated. */
const PATIENT = { seconds: 30 };

/**
 * Every call of the HTTP API, by name. `callApi(Api.sendLoginCode, { tel })` sends one. In the local hall, a handler in
 * `localhall/api/` has the name of its call.
 */
export const Api = {
  /** Signs the player in, or renews the tokens of a stored login. */
  logIn: call<LoginRecord>('HTTPREGISTER', 1001, 1),
  /** Sends a code to a phone number, with which the player can sign in. */
  sendLoginCode: call('HTTPREGISTER', 1001, 3, PATIENT),
  /** Checks the name and the number of the player's identity card. */
  verifyIdentity: call('HTTPREGISTER', 1001, 5, PATIENT),
  /** Fetches the link, texts and picture with which players share the game. */
  getShareLink: call<ShareLink>('HTTPREGISTER', 1001, 10),
  bindPhone: call('HTTPREGISTER', 1001, 16, PATIENT),
  /** Exchanges a login code of the mini-game platform for the player's ids. */
  getPlatformIds: call<{ openid: string; unionid: string; session_key: string }>('HTTPREGISTER', 1060, 1),
  /** Creates a code with which other players can replay a hand. */
  createReplayCode: call<string>('HTTPOTHER', 1011, 1),
  getReplay: call<{ playback_info: string }>('HTTPOTHER', 1011, 2),
  /** Fetches the player's IP address. */
  getIp: call<string>('HTTPIP', 1011, 3),
  /** Lists the prizes that the player has exchanged. */
  getExchanges: call<PastExchange[]>('HTTPREGISTER', 1011, 4, PATIENT),
  /** Fetches whether the player's account is being canceled, and when that happens, as a timestamp in seconds. */
  getCancellation: call<{ type: number; time: number }>('HTTPREGISTER', 1011, 8, PATIENT),
  /** Reports that the player accepts messages of the mini-game platform. */
  reportSubscription: call('HTTPOTHER', 1011, 10),
  /** Creates the card with which a friend room is shared in a chat. */
  createInvitation: call<{ act_id: string }>('HTTPOTHER', 1011, 11),
  /** Reports what the player has done. */
  reportBehavior: call('HTTPOTHER', 1011, 12),
  /** Sends a code to a phone number at which the winner of a tournament can be reached. */
  sendTournamentCode: call('HTTPREGISTER', 1011, 14),
  /** Reports that a link has sent the player here from another distribution channel of the game. */
  reportReferral: call('HTTPREGISTER', 1050, 5, { ...PATIENT, hasPlainReply: true }),
  sendFeedback: call('HTTPOTHER', 1050, 7, PATIENT),
  /** Sends one of the pictures that `sendFeedback` has announced. */
  sendFeedbackPicture: call('HTTPOTHER', 1050, 8, PATIENT),
  /** Completes an order of the test cashier. */
  payOrder: call('HTTPOTHER', 5002, 1),
  /** Stores an order for customer service, where the player pays for it. */
  saveOrder: call('HTTPOTHER', 5002, 1001, PATIENT),
};

export type ApiName = keyof typeof Api;

/** Account data that the server returned at the last login. It is enough to sign in again. */
export interface LoginRecord {
  user_id: number;
  /** Token for the HTTP API. */
  auth_token: string;
  /** Token for the websocket. */
  qe_token: number;
  /** When the record expires, as Unix time in seconds. */
  out_time: number;
  reg_type: string;
  user_name: string;
  user_pwd: string;
  /** Set if two accounts of the player have been merged into this one. */
  is_dov_data1?: unknown;
}

export interface ShareLink {
  url: string;
  title: string;
  type2: number | string;
  icon: string;
  content: string;
}

/** A prize that the player has exchanged. Servers may leave out everything except the prize. */
export interface PastExchange {
  prize_id: number;
  /** When the player exchanged the prize, as Unix time in seconds. */
  create_time?: number;
  num?: number;
  /** 1 once the prize was credited or dispatched, 0 if it still has to be sent. */
  state?: number;
}
