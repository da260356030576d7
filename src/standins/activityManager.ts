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
      showActivityCenter(): void;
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
  showActivityCenter: notOpenYet,
  getActivityCenterList: async () => null,
};
