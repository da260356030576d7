import { listen_method } from '../../../core/events/EventHelper.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { questionOf, questionPanel } from '../../../ui/common/QuestionForm.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { dim, screen } from '../../../ui/kit/elements/basic.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    uihalldoubletip: uihalldoubletip;
  }
}

const UP = 1;

const layout = screen({ 'background@': dim(), 'root@': questionPanel() });

/** Offers another room. */
@window('ui_match://uihalldoubletip', layout)
export class uihalldoubletip extends questionOf(layout) {
  /** Style 1 for the way up, 0 for the way down. */
  override setTitle(text?: string, style = UP): void {
    super.setTitle(text);
    this.title.color = style === UP ? '#FFE27A' : '#DDE6FF';
  }

  setMessage(text: string): void {
    this.lbmsg.text = text;
  }

  /** Another balance fits another room. */
  @listen_method(EventName.on_user_change)
  on_user_change({ uid, prop }: { uid: number; prop: string }): void {
    if (uid === globalData.myUid && prop === 'gold_bean') this.on_bag_itemChange();
  }

  @listen_method(EventName.on_bag_itemChange)
  on_bag_itemChange(): void {
    if (this.node.active) this.hide();
  }
}
