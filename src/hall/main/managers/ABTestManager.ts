import { D, rowsOf, type Table } from '../../../core/config/D.ts';
import { ABTESTTYPE } from '../../../core/constants/ABTESTTYPE.ts';
import { EventHelper, listen_method } from '../../../core/events/EventHelper.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { DeepCopy } from '../../../core/tools/objects.ts';
import type { TestGroup } from '../../../core/wire/hall/login.ts';
import { Hall } from '../../../core/wire/hallMessages.ts';
import { isPush } from '../../../core/wire/pushes.ts';
import type { Stop } from '../../../engine/clock.ts';
import { hub } from '../../../hub.ts';
import type { VipLevelRow } from '../../../services/player/vipLevels.ts';
import type { RuleRow } from '../../../services/rooms/roomRows.ts';
import { activeGroups, roomsFor, vipLevelsOf } from './abGroups.ts';

declare module '../../../hub.ts' {
  interface Hub {
    ABTestManager: ABTestManager;
  }
}

interface GroupData {
  char_id: number;
  group_list: TestGroup[];
}

/** Applies the VIP levels and rooms of the player's A/B test groups. */
export class ABTestManager {
  /** Copies of the original configuration tables, with the rows for all test groups. */
  private gameRule: Table<RuleRow> | null = null;
  private vipGrow: Table<VipLevelRow> | null = null;

  wake(): Stop {
    return EventHelper.listen(this);
  }

  getUserCurrGroup(kind: ABTESTTYPE): number {
    return globalData.group_id?.[kind] ?? 0;
  }

  /** Applies the given test groups or, if there are none, the ones received last. */
  @listen_method(EventName.on_dealabtable)
  on_dealabtable(char_id = 0, group_list: TestGroup[] = []): void {
    const hasNewGroups = char_id > 0 && group_list?.length > 0;
    if (hasNewGroups) globalData.store({ group_data: { char_id, group_list } });

    const { char_id: testId, group_list: receivedGroups }: GroupData = globalData.group_data;
    const isInTest = testId > 0 && receivedGroups.length > 0;
    // Players outside the test have no groups, and count as group 0 of each kind.
    const groups = isInTest ? receivedGroups : [];
    const serverSeconds = Math.floor(globalData.getServerTime() / 1000);

    globalData.store({ char_id: isInTest ? testId : 0, group_id: activeGroups(groups, serverSeconds) });
    this.applyTables();
  }

  @listen_method(EventName.on_deal_hallmsg)
  on_deal_hallmsg(id: number, message: unknown): void {
    if (!isPush(Hall.testGroupsChanged, id, message)) return;
    const { char_id = 0, group_list = [] } = message;
    globalData.store({ group_data: { char_id, group_list } });
    // Rooms and VIP levels must not change while the player is at a table.
    if (!hub.scenceManager.isInGamesceen()) this.on_dealabtable();
  }

  /** Replaces the VIP levels and rooms in the configuration tables by those for the player's A/B test groups. */
  private applyTables(): void {
    // A rule set whose rooms are missing in the table must not keep players from those of all others.
    for (const rule of rowsOf(D.gameRule)) rule.roomid ??= [];

    // Keep the original tables, because the groups can change.
    this.gameRule ??= DeepCopy(D.gameRule);
    this.vipGrow ??= DeepCopy(D.vipGrow);

    const vipGroup = this.getUserCurrGroup(ABTESTTYPE.GROUP_VIP);
    D.vipGrow = vipLevelsOf(this.vipGrow, vipGroup) ?? D.vipGrow;

    for (const originalRule of rowsOf(this.gameRule)) {
      const rooms = roomsFor(originalRule, globalData.group_id!);
      const rule = D.gameRule[originalRule.ruleid];
      if (rule && rooms.length) rule.roomid = rooms;
    }
  }
}
