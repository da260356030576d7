import { listen_method } from '../../../core/events/EventHelper.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import type { Node } from '../../../engine/Node.ts';
import type { UserChange } from '../../../services/player/UserData.ts';
import { questionFormOf, questionPanel } from '../../../ui/common/QuestionForm.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { dim, GOLD_FILL, screen } from '../../../ui/kit/elements/basic.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    uihalldoubletip: uihalldoubletip;
  }
}

const MOVE_UP = 1;
/** Title colors for a move to a lower room, from top to bottom. */
const SILVER_FILL = ['#FFFFFF', '#DDE6FF', '#9FB0E6'];

const layout = screen({ 'background@': dim(), 'root@': questionPanel() });

/** Suggests moving to a higher or lower room. */
@window('ui_match://uihalldoubletip', layout)
export class uihalldoubletip extends questionFormOf(layout) {
  /** The message has several paragraphs, so it is left-aligned. */
  override init(node: Node): void {
    super.init(node);
    this.lbmsg.align = 'left';
  }

  /** `style` is 1 for a move to a higher room and 0 for a lower one. */
  override setTitle(text?: string, style = MOVE_UP): void {
    super.setTitle(text);
    this.title.colors = style === MOVE_UP ? GOLD_FILL : SILVER_FILL;
  }

  setMessage(text: string): void {
    this.lbmsg.text = text;
  }

  /** Closes the offer, because a changed balance may make other rooms available. */
  @listen_method(EventName.on_user_change)
  on_user_change({ uid, prop }: UserChange): void {
    if (uid === globalData.myUid && prop === 'gold_bean') this.closeOutdatedOffer();
  }

  @listen_method(EventName.on_bag_itemChange)
  closeOutdatedOffer(): void {
    if (this.node.active) this.hide();
  }
}
