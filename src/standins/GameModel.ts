/*
 * Supplies a battle-room model without content: the backpack reply carries an empty item list, and
 * sending an event condition just runs `notOpenYet`.
 */
import { notOpenYet } from '../core/tools/notOpenYet.ts';

/** Something that a role carries; times in seconds. */
export interface RoleItem {
  id: number;
  num: number;
  gettime: number;
  endtime?: number;
}

interface RoleItemRow {
  title?: string;
  icon?: string;
  timeType?: number;
  itemDes?: string;
}

declare module '../hub.ts' {
  interface Hub {
    GameModel: {
      battleData: { sendEventCondition(name: string, request: string): void };
      role: { getBackpackList(): { ret: number; data: RoleItem[] } };
      /**
       * The object below has no rows, so a lookup gives undefined, and the type makes callers
       * handle that.
       */
      itemConfig: Record<number, RoleItemRow | undefined>;
    };
  }
}

/** There are no battle rooms yet. */
export const GameModel = {
  battleData: { sendEventCondition: notOpenYet },
  role: { getBackpackList: () => ({ ret: 1, data: [] }) },
  itemConfig: {},
};
