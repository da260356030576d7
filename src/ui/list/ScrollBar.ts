import { Component } from '../../engine/Component.ts';
import type { Node } from '../../engine/Node.ts';
import { registerClass } from '../../engine/registry.ts';
import type { ScrollView } from '../../engine/widgets/ScrollView.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';

const MIN_HEIGHT = 40;

/** Shows which part of the content is visible. Hidden if all of it is. */
@registerClass('ScrollBar')
export class ScrollBar extends Component {
  scrollView: ScrollView | null = null;
  groove: Node | null = null;
  handle: Node | null = null;

  override lateUpdate(): void {
    const { scrollView, groove, handle } = this;
    if (!scrollView?.content || !groove || !handle) return;
    const scrollRange = scrollView.maxOffset.y;
    groove.active = scrollRange > 0;
    if (!scrollRange) return;
    const grooveHeight = transformOf(groove).height;
    const size = transformOf(handle);
    size.height = Math.max(MIN_HEIGHT, (grooveHeight * grooveHeight) / (grooveHeight + scrollRange));
    const progress = Math.min(Math.max(scrollView.offset.y / scrollRange, 0), 1);
    handle.y = (grooveHeight - size.height) * (0.5 - progress);
  }
}
