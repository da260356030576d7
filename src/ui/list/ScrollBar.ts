import { Component } from '../../engine/Component.ts';
import { clamp } from '../../engine/math.ts';
import type { Node } from '../../engine/Node.ts';
import { registerClass } from '../../engine/registry.ts';
import type { ScrollView } from '../../engine/widgets/ScrollView.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';

/** Minimum height of the scroll bar's handle. */
const MIN_HEIGHT = 40;

/** Shows which part of the content is visible. Hidden if all of it is. */
@registerClass('ScrollBar')
export class ScrollBar extends Component {
  scrollView: ScrollView | null = null;
  groove: Node | null = null;
  handle: Node | null = null;

  /** Updates the length and the position of the handle in every frame. */
  override lateUpdate(): void {
    const { scrollView, groove, handle } = this;
    if (!scrollView?.content || !groove || !handle) return;

    const scrollRange = scrollView.maxOffset.y;
    groove.active = scrollRange > 0;
    if (!scrollRange) return;

    const grooveHeight = transformOf(groove).height;
    const visiblePart = grooveHeight / (grooveHeight + scrollRange);
    const handleHeight = Math.max(MIN_HEIGHT, grooveHeight * visiblePart);
    transformOf(handle).height = handleHeight;

    // The middle of the groove is at 0. The handle moves down from the upper end of the groove to the lower one.
    const progress = clamp(scrollView.offset.y / scrollRange, 0, 1);
    const freeHeight = grooveHeight - handleHeight;
    handle.y = freeHeight * (0.5 - progress);
  }
}
