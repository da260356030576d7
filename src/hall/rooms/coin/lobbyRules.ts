import { format } from '../../../core/tools/numbers.ts';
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
    /** A picture that presents it, once. */
    newimg?: string | null;
    /** 2 recommends the lowest room that the player may enter, anything else the highest. */
    recommend?: number | null;
  }
  interface RoomRow {
    golddeposit: number;
    /** Colour set of the card, from 1. */
    icon_url?: number | null;
    /** Pictures in the card's upper corners, and a word in the right one. */
    logoleft_url?: string | null;
    logoright_url?: string | null;
    logo_des?: string | null;
  }
}

/** What the lobby opens with. */
export interface LobbyParameters {
  rule_ids?: (number | string)[];
  defult_select?: number;
  left_active?: boolean | 'true' | 'false';
}

type Mark = '最近' | '热门' | '新';

export interface LobbyTab {
  rule: RuleRow;
  mark: Mark | null;
}

/** The rule played last comes first, then the first of the list, then new ones, then the rest. */
export function tabsOf({ rule_ids = [] }: LobbyParameters, lastRoom: number): LobbyTab[] {
  const rules = rule_ids.flatMap((id) => ruleRow(Number(id)) ?? []);
  const first = rules[0];
  const last = rules.find(({ roomid }) => roomid.includes(lastRoom));
  const markOf = (rule: RuleRow): Mark | null => {
    if (rule === last) return '最近';
    if (rule === first) return '热门';
    return rule.isnew ? '新' : null;
  };
  const order: (Mark | null)[] = ['最近', '热门', '新', null];
  return rules
    .map((rule) => ({ rule, mark: markOf(rule) }))
    .sort((a, b) => order.indexOf(a.mark) - order.indexOf(b.mark));
}

export function firstTab(tabs: readonly LobbyTab[], { defult_select }: LobbyParameters): number {
  if (tabs[0]?.mark === '最近') return 0;
  return Math.max(
    0,
    tabs.findIndex(({ rule }) => rule.ruleid === defult_select),
  );
}

/** 0 when the rule can't be played here. */
export function recommendedRoom({ ruleid, recommend }: RuleRow): number {
  const room =
    recommend === 2 || isNewcomer() ? getFastEnterRoomIdByRuleId(ruleid) : getFastEnterRoomByFlashback(ruleid);
  return Math.max(0, room);
}

export const isSecondCurrency = ({ ruletype }: RoomRow): boolean => ruletype === 1;

/** From which balance to which the room is open. */
export function rangeText(row: RoomRow): string {
  const sum = (value: number) => format(value, -1, isSecondCurrency(row) ? 2 : 1, 2);
  return row.maxcoins === -1 ? `${sum(row.mincoins)}以上` : `${sum(row.mincoins)}-${sum(row.maxcoins)}`;
}

/** The hours of a room that isn't always there; null for any other. */
export function hoursText({ Showduration }: RoomRow): string | null {
  const [from = -1, to = -1] = Showduration ?? [];
  return from >= 0 && to >= 0 ? `${from}:00-${to}:00` : null;
}

export const isOpenNow = ({ Opentime }: RoomRow): boolean => !Opentime?.length || inHours(Opentime);
