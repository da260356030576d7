import { ActivityBtnEnter } from '../../../services/activity/ActivityBtnEnter.ts';
import { withComponent } from '../../../ui/kit/elements/basic.ts';
import { autoLayout } from '../../../ui/kit/elements/rows.ts';
import type { Element, NodeProps } from '../../../ui/kit/layout.ts';

interface StripOptions extends NodeProps {
  /** The scene whose activities the bar shows, a value of `SCENE_TYPE`. */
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
  return withComponent(autoLayout({ ...options, layout }, {}), 'ActivityBtnEnter', ActivityBtnEnter, () => ({
    scene_type: scene,
  }));
}
