import { globalData } from '../../core/state/GlobalData.ts';
import { successOrNull } from '../../core/tools/replies.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import { storage } from '../../engine/storage.ts';
import { request } from '../../net/request.ts';

declare module '../../hub.ts' {
  interface Hub {
    userService: typeof userService;
  }
}

export interface UserQuestion {
  target_user_id: number;
  target_type?: number;
  /** The player's seat at the table. */
  index?: number;
}

/** The values of `opt`, which say what a player changes in their profile. */
export const ChangeOf = { HEAD: 1, NAME: 2, SEX: 3, ADDRESS: 5 } as const;

export interface ProfileEdit {
  opt: number;
  head?: string;
  name?: string;
  sex?: number;
  Intro?: string;
  ip_address?: string;
}

/** Requests about players. They return the response, or null if there is none; some also return null for a refusal. */
export const userService = {
  /**
   * Returns the player's own data, or null if the request failed. The next two methods do the same for other players.
   * `timeout` is in seconds.
   */
  getMyHallUserInfo: async (timeout?: number) => successOrNull(await request(Hall.getOwnUser, {}, { timeout })),

  async getUserBaseInfo({ target_user_id, target_type = 0, index }: UserQuestion) {
    // Bots are only known at the table where they sit, so another request fetches their data.
    const isTableBot = globalData.deskID > 0 && globalData.getIsAIByUid(target_user_id);
    const message = isTableBot ? Hall.getTableBot : Hall.getUser;

    const fields = { target_user_id, target_type, index };
    return successOrNull(await request(message, fields, { key: target_user_id }));
  },

  async getUserDetailedInfo(question: UserQuestion) {
    return successOrNull(await request(Hall.getUserDetails, question, { key: question.target_user_id }));
  },

  setUserBaseInfo: ({ opt, head = '', name = '', sex = 0, Intro = '', ip_address = '' }: ProfileEdit) =>
    request(Hall.changeProfile, { opt, head, name, sex, Intro, ip_address }),

  /** Returns a player's results by rule set. */
  getGameHistorical: (uid: number, rule_ids: number[] = []) =>
    request(Hall.getGameStatistics, { rule_ids }, { key: uid }),

  /** Returns names and portraits, in the order of the requested ids. */
  getUserListInfo: (user_id_list: number[]) => request(Hall.getUsers, { user_id_list }),

  getUserExpression: async () => successOrNull(await request(Hall.getThrowableItems)),
  getUserAdvertising: () => request(Hall.canSkipAdverts),
  getLXNewHand: () => request(Hall.getFirstHandTutorial),

  async getLXNewHandReward() {
    const response = await request(Hall.finishFirstHandTutorial);
    if (successOrNull(response)) storage.set(`enter_cjwfkwx4131_NewHandGuide${globalData.myUid}`, 'true');
    return response;
  },

  getAiRandomInfo: async (uid: number) => successOrNull(await request(Hall.getBotStatistics, { uid })),
  changeTitle: (title_id: number) => request(Hall.changeTitle, { title_id }),
  getTitle: (title_id: number, timeout?: number) => request(Hall.markTitleSeen, { title_id }, { timeout }),
};
