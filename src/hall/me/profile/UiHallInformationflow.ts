import type { Node } from '../../../engine/Node.ts';
import { Sprite } from '../../../engine/widgets/Sprite.ts';
import { hub } from '../../../hub.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../../ui/forms/UiFrmBase.ts';
import { answerNote } from '../../../ui/kit/elements/answerNote.ts';
import { group, text } from '../../../ui/kit/elements/basic.ts';
import { closeBtn, roundBtn } from '../../../ui/kit/elements/buttons.ts';
import { changingTitle, dialog } from '../../../ui/kit/elements/dialog.ts';
import { list } from '../../../ui/kit/elements/lists.ts';
import { repeat } from '../../../ui/kit/elements/repeat.ts';
import { rowCard, tray } from '../../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { COLUMNS, formatRecord } from './recordColumns.ts';

const WIDTH = 880;
const cellText = text('', { fontSize: 22, color: INK.main });
const recordRow = rowCard({ size: [WIDTH, 54] }, {});

const layout = dialog(
  { size: [960, 600], title: '' },
  {
    'lb_title@Label': changingTitle(600),
    'captions@': tray({ at: [-6, 188], size: [WIDTH, 52] }, {}),
    'records@ListView': list({ at: [-6, -34], size: [WIDTH, 370], item: recordRow, gap: 6 }),
    'note@AnswerNote': answerNote('近七天没有记录', { at: [-6, -34] }),
    'left@': roundBtn('art://glyph-arrow-left', { at: [-90, -254], size: [52, 52] }),
    'pageNumber@Label': text('', { at: [0, -254], fontSize: 24, weight: 700 }),
    'right@': roundBtn('art://glyph-arrow-right', { at: [90, -254], size: [52, 52] }),
    'btnClose@': closeBtn(),
  },
);

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    UiHallInformationflow: UiHallInformationflow;
  }
}

const PAGE_SIZE = 50;

/** Shows what the server has recorded about the player in the last seven days, one kind of record at a time. */
@window('hall_profile://UiHallInformationflow', layout)
export class UiHallInformationflow extends formOf(layout) {
  showType = 0;
  /** Index of the page shown, starting at 0. */
  page = 0;
  private isLoadingMore = false;

  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;
    this.note.retried.on(() => void this.load(this.showType));
    UIEventListener.Get(this.left).Click(() => {
      if (this.page > 0) this.showPage(this.page - 1);
    });
    UIEventListener.Get(this.right).Click(() => void this.showNext());
  }

  override reload({ type, title }: { type: number; title: string }): void {
    this.lb_title.text = title;
    this.showType = type;
    this.isLoadingMore = false;

    const captions = (COLUMNS[type] ?? []).map(({ caption }) => caption);
    fillRow(this.captions, captions);
    hub.settingService.clearRecords(type);
    this.showPage(0);
    this.note.showState('loading', 0);
    void this.load(type);
  }

  /** Past records don't change, so records are only loaded if there are none yet. */
  override renew(): void {
    if (!this.rows.length) void this.load(this.showType);
  }

  private async load(type: number): Promise<void> {
    const isCurrent = this.trackOpening();
    // Both requests add to `rows`. The newest record is loaded first, because the older ones are requested by its time.
    const newestRecords = await hub.settingService.getUserPrivacyRecordBrief(type, 1);
    const olderRecords = await hub.settingService.getUserPrivacyRecordDetails(type, PAGE_SIZE);
    if (!isCurrent()) return;

    // Without the older records, the newest one would look like the only one.
    const isIncomplete = this.rows.length > 0 && !olderRecords;
    if (isIncomplete) hub.settingService.clearRecords(type);

    this.showPage(0);
    this.note.showState(newestRecords && !isIncomplete ? 'loaded' : 'failed', this.rows.length);
  }

  private get rows(): readonly (readonly unknown[])[] {
    return hub.settingService.getRecords(this.showType).values;
  }

  private showPage(page: number): void {
    const { rows, showType } = this;
    const start = page * PAGE_SIZE;
    const end = start + PAGE_SIZE;

    this.page = page;
    this.pageNumber.text = `${page + 1}`;
    setArrowEnabled(this.left, page > 0);
    // If this page isn't full, there is no next one.
    setArrowEnabled(this.right, rows.length >= end);

    const { keys } = hub.settingService.getRecords(showType);
    this.records.show(page, rows.slice(start, end), (node, row) => fillRow(node, formatRecord(showType, keys, row)));
  }

  private async showNext(): Promise<void> {
    if (this.isLoadingMore) return;

    const nextPage = this.page + 1;
    const nextStart = nextPage * PAGE_SIZE;
    const nextEnd = nextStart + PAGE_SIZE;

    // If the current page isn't full, there are no older records.
    const isCurrentPageFull = this.rows.length >= nextStart;
    if (!isCurrentPageFull) return;

    const isNextPageLoaded = this.rows.length >= nextEnd;
    if (!isNextPageLoaded) {
      const isCurrent = this.trackOpening();
      this.isLoadingMore = true;
      await this.loadOlder();
      // If the window was closed in the meantime, `reload` resets the flag when it opens again.
      if (!isCurrent()) return;
      this.isLoadingMore = false;
    }

    const hasNextPage = this.rows.length > nextStart;
    if (hasNextPage) this.showPage(nextPage);
    else setArrowEnabled(this.right, false);
  }

  private async loadOlder(): Promise<void> {
    const hideWaiting = hub.UiWaiting.showWaiting('加载中');
    await hub.settingService.getMoreDetails(this.showType, PAGE_SIZE);
    hideWaiting();
  }
}

function setArrowEnabled(arrow: Node, isEnabled: boolean): void {
  for (const sprite of arrow.componentsBelow(Sprite)) sprite.grey = !isEnabled;
}

/** Writes the texts next to each other, in columns of equal width. */
function fillRow(row: Node, columns: readonly string[]): void {
  const width = WIDTH / columns.length;
  const cell = group({ size: [width, 40] }, { 'words@Label': cellText });
  repeat(row, cell, columns, (node, content, column) => {
    node.x = (column + 0.5) * width - WIDTH / 2;
    fieldsOf(node, cell).words.text = content;
  });
}
