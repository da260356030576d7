import type { ActivityDetail } from '../../core/wire/hall/activities.ts';
import type { Node } from '../../engine/Node.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';
import { hub } from '../../hub.ts';
import { window } from '../forms/UI_CONFIG.ts';
import { formOf } from '../forms/UiFrmBase.ts';
import { answerNote } from '../kit/elements/answerNote.ts';
import { heading, text } from '../kit/elements/basic.ts';
import { scroll } from '../kit/elements/scroll.ts';
import { card } from '../kit/elements/surfaces.ts';
import { loadActivityDetail, PAGE_SIZE, type PageData, parseActivityData } from './activityPage.ts';

const [width, height] = PAGE_SIZE;
const textSize = [width - 70, height - 110] as const;

const layout = card(
  { name: 'uiactnotice', size: PAGE_SIZE },
  {
    'lb_title@Label': heading('', { at: [0, height / 2 - 42], align: 'center', fit: 'cut', size: [textSize[0], 40] }),
    'ScrollView@ScrollView': scroll(
      { at: [0, -30], size: textSize },
      { 'text@Label': text('', { anchor: [0.5, 1], size: [textSize[0], 30], fit: 'wrap', align: 'left' }) },
    ),
    'note@AnswerNote': answerNote('活动已结束'),
  },
);

export interface NoticeData {
  title: string;
  /** Address of the text. */
  url: string;
}

/** The page of an activity that only shows a text. */
@window('ui_act://prefab/uiactnotice', layout, 'UiActNotice')
export class UiActNotice extends formOf(layout) {
  private page!: PageData;

  override init(node: Node): void {
    super.init(node);
    this.note.retried.on(() => void this.reload(this.page));
  }

  /** Loads the details of an activity and shows its text. */
  override async reload(page: PageData): Promise<void> {
    const isCurrent = this.trackOpening();
    this.page = page;
    this.note.showState('loading', this.text.text.length);

    const detail = await loadActivityDetail(page);
    if (!isCurrent()) return;

    if (detail) {
      await this.setUi(detail);
      return;
    }

    // `detail` is null if the activity has ended, and undefined if the request has failed.
    const hasActivityEnded = detail === null;
    this.note.showState(hasActivityEnded ? 'loaded' : 'failed', this.text.text.length);
  }

  /** Loads the text again if the connection was lost before it arrived. */
  override renew(): void {
    if (!this.text.text) void this.reload(this.page);
  }

  /** Shows the title, then loads the text. If the text can't be loaded, the player can retry. */
  async setUi(detail: ActivityDetail): Promise<void> {
    const { title = '', url } = parseActivityData<NoticeData>(detail);
    this.lb_title.text = title;

    const isCurrent = this.trackOpening();
    const loadedText: string | null = url ? await hub.remoteAssetsHelper.load_res(url, '.txt') : null;
    if (!isCurrent()) return;

    // If the text can't be loaded now, an earlier one stays.
    if (loadedText) this.text.text = loadedText;
    const isTextMissing = !!url && !this.text.text;
    this.note.showState(isTextMissing ? 'failed' : 'loaded', !isTextMissing);

    transformOf(this.ScrollView.content!).height = transformOf(this.text.node).height;
    this.ScrollView.scrollToTop();
  }
}
