import { notOpenYet } from './notOpenYet.ts';

declare module '../hub.ts' {
  interface Hub {
    activityManager: {
      /** Forgets what belongs to the signed-in account. */
      clearActDataMap(): void;
      /** The activities of a scene. */
      checkStaticActive(scene: number): Promise<any[] | null>;
      /** Popups after a login, once a day. */
      checkLoginActShow(): void;
      /** `done` runs at once when there is no free red envelope, else once it is closed. */
      checkFreeHongbao(activities: any[], done: () => void): void;
      /** Activities for who comes back to the coin-room lobby. */
      checkReturnRoomActList(): void;
      /** The activity of a type (`ActiveType`) among those of a scene. */
      getActiveInfoByScence(scene: number, type: number): Promise<{ act_id: number; act_type: number } | null>;
      /** Opens the popups that the scene has for the player; true when there is one. */
      checkActiveShow(scene: number, parameters?: Record<string, string>): Promise<boolean>;
      /** Offers for who lacks strength for the make-ten game; with `showTip` there is always something. */
      checkC10EnterActList(showTip: boolean): Promise<boolean>;
      /** What the server tells of the scene's first activity of a type. */
      getActivityDetailInfo(scene: number, type: number, subType: number): Promise<any>;
      getActivityDetailInfoByExtra(scene: number, type: number, subType: number, extra: object): Promise<any>;
      showActivityCenter(): void;
      /** Drops the popups that still wait, so that none comes over where the player goes. */
      clearTaskShowList(): void;
      /** What the activity centre lists. */
      getActivityCenterList(): Promise<Record<'acitve_list' | 'welfare_list' | 'notice_list', any[]> | null>;
    };
  }
}

/** There are no activities. */
export const activityManager = {
  clearActDataMap: () => {},
  checkStaticActive: async () => null,
  checkLoginActShow: () => {},
  checkFreeHongbao: (_activities: any[], done: () => void) => done(),
  checkReturnRoomActList: () => {},
  getActiveInfoByScence: async () => null,
  checkActiveShow: async () => false,
  checkC10EnterActList: async () => false,
  getActivityDetailInfo: async () => null,
  getActivityDetailInfoByExtra: async () => null,
  showActivityCenter: notOpenYet,
  clearTaskShowList: () => {},
  getActivityCenterList: async () => null,
};
