/*
 * Lists finished tournaments in a dialog, one row card per record. Opening, renewing and retrying
 * all lead to `load`, which asks the server for the records and then sets both the note and the
 * list. The note stands for loading, failure and an empty result, so it has to be told the row
 * count at each step.
 */
import { formatDateNew } from '../../../core/tools/times.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../../ui/forms/UiFrmBase.ts';
import { answerNote } from '../../../ui/kit/elements/answerNote.ts';
import { image, leftAligned, text } from '../../../ui/kit/elements/basic.ts';
import { closeBtn } from '../../../ui/kit/elements/buttons.ts';
import { dialog } from '../../../ui/kit/elements/dialog.ts';
import { list } from '../../../ui/kit/elements/lists.ts';
import { rowCard } from '../../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { showRankPlace } from '../../widgets/placeMark.ts';
import { shortName } from './shortName.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    MatchRecordWindow: MatchRecordWindow;
  }
}

/**
 * Positions count from the card's centre, so the 780 wide card spans -390 to 390. `txt_info` is
 * anchored at its right end, 40 short of the edge, and grows to the left.
 */
const matchRow = rowCard(
  { size: [780, 84] },
  {
    'place@': image(null, { at: [-336, 0], size: [60, 60] }),
    'name_match@Label': text('', { at: [-280, 14], ...leftAligned(520, 36), fontSize: 26, weight: 700 }),
    'txt_time@Label': text('', { at: [-280, -18], anchor: [0, 0.5], fontSize: 20, color: INK.second }),
    'txt_info@Label': text('', { at: [350, 0], anchor: [1, 0.5], fontSize: 28, weight: 900, color: '#E0701A' }),
  },
);

/**
 * A row takes 84 plus a gap of 8, so five rows need 452 of the list's height of 460.
 */
const layout = dialog(
  { size: [880, 580], title: '比赛记录' },
  {
    'listView@ListView': list({ at: [-6, -32], size: [780, 460], item: matchRow, gap: 8 }),
    'note@AnswerNote': answerNote('还没有比赛记录'),
    'btnClose@': closeBtn(),
  },
);

/** Lists the tournaments that the player has finished. */
@window('hall_match://MatchRecordWindow', layout)
export class MatchRecordWindow extends formOf(layout) {
  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;
    this.note.retried.on(() => void this.load());
  }

  override reload(): void {
    this.note.showState('loading', this.listView.count);
    void this.load();
  }

  /**
   * Leaves out the loading state, so the note and the rows stay as they are until the reply
   * arrives.
   */
  override renew(): void {
    void this.load();
  }

  private async load(): Promise<void> {
    const isCurrent = this.trackOpening();
    const response = await hub.matchService.getMatchRecord();
    // Drops a reply that arrives after this opening has ended, before it can change the note or
    // the list.
    if (!isCurrent()) return;
    // The list isn't touched on failure, so its count still describes the rows of an earlier load.
    if (!response) return this.note.showState('failed', this.listView.count);

    // A reply without `record` counts as an empty list, not as a failure.
    const records = response.record ?? [];
    this.note.showState('loaded', records.length);
    this.listView.show('tournaments', records, (node, { match_name, create_time, rank }) => {
      const { place, name_match, txt_time, txt_info } = fieldsOf(node, matchRow);
      showRankPlace(place, rank);
      name_match.text = shortName(match_name);
      // `create_time` is in seconds and the formatter takes milliseconds: 1,800,000,000 becomes
      // 1,800,000,000,000.
      txt_time.text = formatDateNew('YYYY年MM月DD日 HH:mm:ss', 1000 * create_time);
      txt_info.text = `第${rank}名`;
    });
  }
}
