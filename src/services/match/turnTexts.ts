import { globalData } from '../../core/state/GlobalData.ts';
import { E_MATCH_TURN_TYPE, type Turn } from '../../core/wire/matchTypes.ts';

/** The type of a round, and how players get to the next one. */
export interface TurnText {
  title: string;
  rule: string;
}

const NUMBER = '#FFD964';
const number = (value = 0) => `<color=${NUMBER}>${value}</color>`;

const texts: Record<number, ((turn: Turn) => TurnText) | undefined> = {
  [E_MATCH_TURN_TYPE.TURN_TYPE_DL]: ({ safe_num, promote_num }) => ({
    title: '打立出局',
    rule: `打立出局,${number(safe_num)}人截止${number(promote_num)}人晋级!`,
  }),
  [E_MATCH_TURN_TYPE.TURN_TYPE_RS]: ({ promote_num }) => ({
    title: '瑞士移位',
    rule: `前${number(promote_num)}名晋级!`,
  }),
  [E_MATCH_TURN_TYPE.TURN_TYPE_DJ]: ({ desk_promote_num, desk_wait_num = 0 }) => ({
    title: '定局积分',
    rule:
      desk_wait_num > 0
        ? `本桌晋级${number(desk_promote_num)}人,待定${number(desk_wait_num)}人!`
        : `本桌前${number(desk_promote_num)}名晋级`,
  }),
};

/** Returns null for a round of an unknown type. */
export function turnText(turn: Turn): TurnText | null {
  const text = texts[turn.type]?.(turn);
  return text ? { ...text, rule: `第${number(globalData.cur_lunci)}轮已开始，${text.rule}` } : null;
}
