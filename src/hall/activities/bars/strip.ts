import { ActivityBtnEnter } from '../../../services/activity/ActivityBtnEnter.ts';
import { withPart } from '../../../ui/kit/elements/basic.ts';
import { live } from '../../../ui/kit/elements/rows.ts';
import type { Element, Place } from '../../../ui/kit/layout.ts';

interface StripOptions extends Place {
  /** A value of `SCENE_TYPE`. */
  scene: number;
  kind?: 'row' | 'column' | 'grid';
  gap?: number;
  /** The end of the bar at which the buttons start. */
  align?: 'start' | 'end';
}

/** A bar with the entry buttons of a scene's activities. Without a size, it is as long as its buttons need. */
export function activityStrip(options: StripOptions): Element<'ActivityBtnEnter' | 'Layout' | 'UITransform'> {
  const { scene, kind = 'row', gap = 8, align = 'start' } = options;
  const layout = { kind, spacingX: gap, spacingY: gap, align, fit: !options.size } as const;
  return withPart(live({ ...options, layout }, {}), 'ActivityBtnEnter', ActivityBtnEnter, () => ({
    scene_type: scene,
  }));
}
