/*
 * Shows the times when beast rooms were open as a list, with the running ones at the top.
 * `reload`, `renew` and the retry of the note all lead to `showRecords`, which requests the
 * records and passes them to the list together with `showRecord`, the function that fills a row.
 * The note follows the outcome: loading, failed, or loaded with the number of records.
 */
import { D } from '../../../core/config/D.ts';
import { serverTime } from '../../../core/tools/serverTime.ts';
import type { Opening } from '../../../core/wire/hall/beastRooms.ts';
import type { Node } from '../../../engine/Node.ts';
import { Sprite } from '../../../engine/widgets/Sprite.ts';
import { hub } from '../../../hub.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { answerNote } from '../../../ui/kit/elements/answerNote.ts';
import { rich, text } from '../../../ui/kit/elements/basic.ts';
import { closeBtn } from '../../../ui/kit/elements/buttons.ts';
import { dialog } from '../../../ui/kit/elements/dialog.ts';
import { list } from '../../../ui/kit/elements/lists.ts';
import { badge } from '../../../ui/kit/elements/marks.ts';
import { rowCard } from '../../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { listRow } from '../../../ui/kit/skins/panels.ts';
import { formatTimeSpan } from './times.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    uiShenshouRecord: uiShenshouRecord;
  }
}

/**
 * Color of a running room's score, and in every row of the number of hands played.
 */
const OPEN_COLOR = '#e65218';
const PAST_COLOR = '#955536';
/** Vertical position of the score. It is centered in the row, unless the state of the reward is shown below it. */
const SCORE_Y = { centred: 0, aboveReward: 14 };
/** Value of `recv` once the player has claimed the reward from a beast's room. */
const CLAIMED = 1;

/**
 * The two badges share one place in the row, and `showRecord` makes exactly one of them visible.
 */
const recordRow = rowCard(
  { size: [820, 84] },
  {
    'lb_name@Label': text('', { at: [-390, 16], anchor: [0, 0.5], fontSize: 26, weight: 900 }),
    'open@': badge('开启中', 'red', { at: [-210, 16] }),
    'closed@': badge('已关闭', 'bronze', { at: [-210, 16] }),
    'time@Label': text('', { at: [-390, -18], anchor: [0, 0.5], fontSize: 20, color: INK.second }),
    'hands@RichText': rich('', { at: [100, 0], fontSize: 22, weight: 700 }),
    'score@Label': text('', {
      at: [390, SCORE_Y.aboveReward],
      anchor: [1, 0.5],
      size: [194, 42],
      fit: 'shrink',
      align: 'right',
      fontSize: 30,
      weight: 900,
    }),
    'reward@Label': text('', { at: [390, -20], anchor: [1, 0.5], fontSize: 20, color: INK.second }),
  },
);

const layout = dialog(
  { size: [900, 580], title: '开启记录' },
  {
    'scrollView@ListView': list({ at: [0, -31], size: [830, 430], item: recordRow }),
    'note@AnswerNote': answerNote('还没有开启过宝藏', { at: [0, -20] }),
    'btnClose@': closeBtn(),
  },
);

/**
 * The server's clock is in milliseconds and is cut to whole seconds to match the record. Both
 * limits are excluded: with a start of 100 and an end of 200, the room counts as open from 101 to
 * 199.
 */
const isOpen = ({ start, end }: Opening) => {
  const now = Math.floor(serverTime.now() / 1000);
  return start < now && now < end;
};

/** Lists when the player's beast rooms were open, and the player's results there. */
@window('ui_shenshou://uiShenshouRecord', layout)
export class uiShenshouRecord extends formOf(layout) {
  override init(node: Node): void {
    super.init(node);
    // Attached here because `reload` would add another handler each time it runs.
    this.note.retried.on(() => void this.showRecords());
  }

  override reload(): void {
    // The list may still hold rows from an earlier opening, so the note is told how many there
    // are.
    this.note.showState('loading', this.scrollView.count);
    void this.showRecords();
  }

  override renew(): void {
    void this.showRecords();
  }

  private async showRecords(): Promise<void> {
    // Taken before the request and checked after it, so that an outdated answer changes neither
    // the note nor the list.
    const isCurrent = this.trackOpening();
    const response = await hub.shenshouService.getShenshouRecordList();
    if (!isCurrent()) return;

    // The rows already in the list stay there after a failure.
    if (!response) return this.note.showState('failed', this.scrollView.count);

    const { data: records } = response;
    this.note.showState('loaded', records.length);
    // Filtering twice keeps the order of the answer within each group: past A, open B, past C
    // becomes B, A, C.
    const sortedRecords = [...records.filter(isOpen), ...records.filter((record) => !isOpen(record))];
    this.scrollView.show('openings', sortedRecords, showRecord);
  }
}

function showRecord(node: Node, record: Opening): void {
  const { room_id, start, end, ju: handsPlayed, limit: handLimit, recv: rewardState } = record;
  const { lb_name, open, closed, time, hands, score, reward } = fieldsOf(node, recordRow);

  // A room that isn't in the config table gets an empty name, and the rest of its row is still
  // filled in.
  lb_name.text = D.godBeastRoom[room_id]?.roomname ?? '';
  time.text = `开启时间：${formatTimeSpan(start, end)}`;
  hands.text = [
    colored('完成局数：', PAST_COLOR),
    colored(`${handsPlayed}`, OPEN_COLOR),
    colored(`/${handLimit}局`, PAST_COLOR),
  ].join('');
  // Groups the digits by thousands, so 88000 is shown as 88,000.
  score.text = record.score.toLocaleString('en');

  const isRunning = isOpen(record);
  node.component(Sprite)!.picture = listRow(isRunning ? 'chosen' : 'plain');
  open.active = isRunning;
  closed.active = !isRunning;

  // Both branches set the color, the position and the reward text, so nothing is left over if the
  // row showed another record before.
  if (isRunning) {
    score.color = OPEN_COLOR;
    score.node.y = SCORE_Y.centred;
    reward.text = '';
    return;
  }

  score.color = PAST_COLOR;
  score.node.y = SCORE_Y.aboveReward;
  // Every value other than `CLAIMED` is shown as expired, so `recv` 0 gives the second text.
  reward.text = rewardState === CLAIMED ? '奖励已领取' : '奖励已过期';
}

const colored = (words: string, color: string): string => `<color=${color}>${words}</color>`;
