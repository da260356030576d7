import { currencyOfType } from '../../../core/config/currencies.ts';
import type { LobbyParameters } from '../../../core/state/tableRecords.ts';
import { formatItemNum, LARGEST_UNIT_STYLE } from '../../../core/tools/numbers.ts';
import { inHours } from '../../../core/tools/times.ts';
import {
  getFastEnterRoomByFlashback,
  getFastEnterRoomIdByRuleId,
  isNewcomer,
} from '../../../services/rooms/roomChoice.ts';
import { type RoomRow, type RuleRow, ruleRow } from '../../../services/rooms/roomRows.ts';

declare module '../../../services/rooms/roomRows.ts' {
  interface RuleRow {
    isnew?: number | boolean | null;
    /** Picture that introduces the rule set; shown only once. */
    newimg?: string | null;
    /** Which room is recommended: `LOWEST_ROOM` for the lowest suitable one, any other value for the highest. */
    recommend?: number | null;
  }
  interface RoomRow {
    /** Number of the color set for the room's card, starting at 1. */
    icon_url?: number | null;
    /** Pictures in the upper corners of the card, and a text in the right corner. */
    logoleft_url?: string | null;
    logoright_url?: string | null;
    logo_des?: string | null;
  }
}

/** Value of a rule set's `recommend` if the lobby recommends the lowest room that suits the player. */
export const LOWEST_ROOM = 2;
/** Value of a room's `maxcoins` if it accepts any balance above the minimum. */
const NO_MAXIMUM = -1;

/** Marks that the tab of a rule set can show: played last, popular, or new. */
export const TabMark = { LAST_PLAYED: '最近', POPULAR: '热门', NEW: '新' } as const;
export type TabMark = (typeof TabMark)[keyof typeof TabMark];

export interface LobbyTab {
  rule: RuleRow;
  mark: TabMark | null;
}

/**
 * Returns the tabs of the lobby. The rule set played last comes first, then the first one in the list, then new ones,
 * then the others.
 */
export function lobbyTabs({ rule_ids = [] }: LobbyParameters, lastRoom: number): LobbyTab[] {
  const rules = rule_ids.flatMap((id) => ruleRow(Number(id)) ?? []);
  const popular = rules[0];
  const lastPlayed = rules.find(({ roomid }) => roomid.includes(lastRoom));

  const markOf = (rule: RuleRow): TabMark | null => {
    if (rule === lastPlayed) return TabMark.LAST_PLAYED;
    if (rule === popular) return TabMark.POPULAR;
    return rule.isnew ? TabMark.NEW : null;
  };
  const tabs = rules.map((rule) => ({ rule, mark: markOf(rule) }));

  const markOrder: (TabMark | null)[] = [TabMark.LAST_PLAYED, TabMark.POPULAR, TabMark.NEW, null];
  return tabs.sort((a, b) => markOrder.indexOf(a.mark) - markOrder.indexOf(b.mark));
}

/** Returns the tab with which the lobby opens: the rule set played last, else the default one, else the first. */
export function firstTabIndex(tabs: readonly LobbyTab[], { defult_select: defaultRuleId }: LobbyParameters): number {
  if (tabs[0]?.mark === TabMark.LAST_PLAYED) return 0;
  const defaultIndex = tabs.findIndex(({ rule }) => rule.ruleid === Number(defaultRuleId));
  return Math.max(0, defaultIndex);
}

/** Returns the recommended room, or 0 if the rule set can't be played here. */
export function recommendedRoomId({ ruleid, recommend }: RuleRow): number {
  const prefersLowest = recommend === LOWEST_ROOM || isNewcomer();
  const room = prefersLowest ? getFastEnterRoomIdByRuleId(ruleid) : getFastEnterRoomByFlashback(ruleid);
  return Math.max(0, room);
}

export const hasMaximum = ({ maxcoins }: RoomRow): boolean => maxcoins !== NO_MAXIMUM;

/** Describes the range of balances that the room accepts. */
export function rangeText(row: RoomRow): string {
  const { item } = currencyOfType(row.ruletype);
  const formatAmount = (value: number) => formatItemNum(item, value, -1, LARGEST_UNIT_STYLE);

  const minimum = formatAmount(row.mincoins);
  if (!hasMaximum(row)) return `${minimum}以上`;
  return `${minimum}-${formatAmount(row.maxcoins)}`;
}

/** Returns the opening hours that the room's card shows, or null if it shows none. */
export function hoursText({ Showduration }: RoomRow): string | null {
  const [startHour = -1, endHour = -1] = Showduration ?? [];
  return startHour >= 0 && endHour >= 0 ? `${startHour}:00-${endHour}:00` : null;
}

export const isOpenNow = ({ Opentime }: RoomRow): boolean => !Opentime?.length || inHours(Opentime);
