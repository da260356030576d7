/*
 * Requests the player's past exchanges and lists them with names and pictures from the prize
 * config. Opening the window empties the list before loading, while a renewal or a retry loads
 * with the present rows still in place. Either way the rows are replaced only by a successful
 * answer that arrives while it still belongs to the current opening.
 */
import { D } from '../../../core/config/D.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { formatDateNew } from '../../../core/tools/times.ts';
import { Api, type PastExchange } from '../../../core/wire/httpCalls.ts';
import type { Node } from '../../../engine/Node.ts';
import { callApi } from '../../../net/http/callApi.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../../ui/forms/UiFrmBase.ts';
import { answerNote, type RequestState } from '../../../ui/kit/elements/answerNote.ts';
import { image, text } from '../../../ui/kit/elements/basic.ts';
import { closeBtn } from '../../../ui/kit/elements/buttons.ts';
import { dialog } from '../../../ui/kit/elements/dialog.ts';
import { list } from '../../../ui/kit/elements/lists.ts';
import { rowCard } from '../../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { showFittedPicture } from '../../widgets/showFittedPicture.ts';
import { type AwardRow, isShipped } from './awards.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    UiDuiHuanRecord: UiDuiHuanRecord;
  }
}

const recordRow = rowCard(
  { size: [700, 76] },
  {
    'icon@Sprite': image(null, { at: [-306, 0] }),
    'prizeName@Label': text('', { at: [-258, 0], anchor: [0, 0.5], size: [230, 32], fit: 'cut', align: 'left' }),
    'time@Label': text('', { at: [86, 0], fontSize: 20, color: INK.second }),
    'state@Label': text('', { at: [276, 0], fontSize: 22, weight: 700 }),
  },
);

const layout = dialog(
  { size: [800, 560], title: '兑换记录' },
  {
    'records@ListView': list({ at: [-4, -32], size: [704, 440], item: recordRow }),
    'note@AnswerNote': answerNote('还没有兑换过奖品', { at: [0, -20] }),
    'btnClose@': closeBtn(),
  },
);

/** List of the player's past exchanges. */
@window('hall_exchange://UiDuiHuanRecord', layout)
export class UiDuiHuanRecord extends formOf(layout) {
  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;
    this.note.retried.on(() => void this.load());
  }

  override reload(): void {
    // Empties the list first, so that rows from an earlier opening aren't shown while the new
    // request runs.
    this.showRecords('loading', []);
    void this.load();
  }

  override renew(): void {
    void this.load();
  }

  private async load(): Promise<void> {
    // Must be taken before the request, so that an answer to an earlier opening can be told apart
    // and dropped.
    const isCurrent = this.trackOpening();
    const response = await callApi(Api.getExchanges, { uid: `${globalData.myUid}` });
    if (!isCurrent()) return;
    // A successful answer without data counts as an empty list. On failure the rows stay, and the
    // note is told how many there are.
    if (response?.status === 0) this.showRecords('loaded', response.data ?? []);
    else this.note.showState('failed', this.records.count);
  }

  private showRecords(requestState: RequestState, records: PastExchange[]): void {
    // Exchanges of prizes that are no longer in the config are dropped, since they have no name or
    // picture. The note gets the count after this filter, so a list of only unknown prizes counts
    // as empty. The lookup for each row below relies on it too.
    const knownRecords = records.filter(({ prize_id }) => D.awardList[prize_id]);
    this.note.showState(requestState, knownRecords.length);
    this.records.show('exchanges', knownRecords, (node, record) =>
      showRecord(node, record, D.awardList[record.prize_id]!),
    );
  }
}

function showRecord(node: Node, { create_time, num = 1, state }: PastExchange, award: AwardRow): void {
  const parts = fieldsOf(node, recordRow);
  void showFittedPicture(parts.icon, award.prize_icon, [56, 56]);
  // Three umbrellas read "雨伞 x3"; a single one, or a record without `num`, shows just the name.
  parts.prizeName.text = num > 1 ? `${award.prize_name} x${num}` : award.prize_name;
  // `create_time` is multiplied by 1000 to get from seconds to milliseconds. A missing or zero
  // time leaves the label empty instead of showing a date in 1970.
  parts.time.text = create_time ? formatDateNew('YYYY-MM-DD HH:mm', create_time * 1000) : '';

  // Only state 1 counts as delivered. Any other value, such as 0, reads 待发货, and a missing state
  // shows no text.
  const isDelivered = state === 1;
  if (!isDelivered) {
    parts.state.text = state === undefined ? '' : '待发货';
    parts.state.color = '#C9640A';
    return;
  }

  parts.state.text = isShipped(award) ? '已发货' : '已到账';
  parts.state.color = '#12855A';
}
