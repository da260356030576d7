/*
 * Builds the text that announces a round from its type and its promotion numbers. The round's
 * number comes from `globalData`, not from `turn`, so the text fits only the current round.
 */
import { globalData } from '../../core/state/GlobalData.ts';
import { E_MATCH_TURN_TYPE, type Turn } from '../../core/wire/matchTypes.ts';

/** The type of a round, and how players get to the next one. */
interface TurnText {
  title: string;
  rule: string;
}

const NUMBER_COLOR = '#FFD964';
/**
 * A number missing from the round is shown as 0.
 */
const formatNumber = (value = 0) => `<color=${NUMBER_COLOR}>${value}</color>`;

const texts: Record<number, ((turn: Turn) => TurnText) | undefined> = {
  [E_MATCH_TURN_TYPE.TURN_TYPE_DL]: ({ safe_num, promote_num }) => ({
    title: '打立出局',
    rule: `打立出局,${formatNumber(safe_num)}人截止${formatNumber(promote_num)}人晋级!`,
  }),
  [E_MATCH_TURN_TYPE.TURN_TYPE_RS]: ({ promote_num }) => ({
    title: '瑞士移位',
    rule: `前${formatNumber(promote_num)}名晋级!`,
  }),
  // With `desk_wait_num` 2, the rule also names the 2 undecided players; with 0 or none, it gives
  // only the promoted ones.
  [E_MATCH_TURN_TYPE.TURN_TYPE_DJ]: ({ desk_promote_num, desk_wait_num = 0 }) => ({
    title: '定局积分',
    rule:
      desk_wait_num > 0
        ? `本桌晋级${formatNumber(desk_promote_num)}人,待定${formatNumber(desk_wait_num)}人!`
        : `本桌前${formatNumber(desk_promote_num)}名晋级`,
  }),
};

/** Returns null for a round of an unknown type. */
export function turnText(turn: Turn): TurnText | null {
  const text = texts[turn.type]?.(turn);
  return text ? { ...text, rule: `第${formatNumber(globalData.cur_lunci)}轮已开始，${text.rule}` } : null;
}
