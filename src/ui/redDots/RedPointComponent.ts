import { Component } from '../../engine/Component.ts';
import { log } from '../../engine/log.ts';
import { registerClass } from '../../engine/registry.ts';
import type { Label } from '../../engine/widgets/Label.ts';
import type { Sprite } from '../../engine/widgets/Sprite.ts';
import { hub } from '../../hub.ts';
import { redDot } from '../kit/skins/parts.ts';
import { showCount } from './showCount.ts';

export const RedType = { Circle: 0, Digit: 1, Character: 2 } as const;
export type RedType = (typeof RedType)[keyof typeof RedType];

declare module '../kit/layout.ts' {
  interface Kinds {
    RedPointComponent: RedPointComponent;
  }
}

/** A red dot that shows one counter of the red-dot tree, with or without the number. */
@registerClass('RedPointComponent')
export class RedPointComponent extends Component {
  /** Whether the dot is bound to the counter `redname` as soon as the component loads. */
  playOnLoad = false;
  redname = '';
  redtype: RedType = RedType.Circle;
  point: Sprite | null = null;
  num: Label | null = null;
  /** All counters to which the dot is bound. A new one doesn't replace the earlier ones. */
  private readonly boundNames: string[] = [];

  override onLoad(): void {
    if (!this.playOnLoad) return;
    if (this.redname) this.activate(this.redname);
    else log.warn('自动激活节点,必须填写红点名称');
  }

  /** Makes the dot show a counter, now and whenever the counter changes. */
  activate(name: string): void {
    if (!name) return;

    this.redname = name;
    this.boundNames.push(name);
    hub.GRedSystem.bindUI(name, this);

    const hasNumber = this.redtype === RedType.Digit;
    if (this.point) this.point.picture = redDot(hasNumber);
    this.onRedPointUpdate(hub.GRedSystem.getNews(name));
  }

  /**
   * Hides the dot and stops its updates. Unused so far; for buttons that stay visible after their feature has ended.
   */
  deactivate(): void {
    this.unbind();
    this.checkVisible(0);
  }

  onRedPointUpdate(count: number): void {
    this.checkVisible(count);
    this.updateNum(count);
  }

  checkVisible(count: number): void {
    const isVisible = count > 0;
    const hasNumber = this.redtype === RedType.Digit;
    if (this.point) this.point.node.active = isVisible;
    if (this.num) this.num.node.active = isVisible && hasNumber;
  }

  updateNum(count: number): void {
    if (!count || !this.point || !this.num) return;

    const text = count > 99 ? '99+' : `${count}`;
    showCount(this.point.node, this.num, text);
  }

  override onDestroy(): void {
    this.unbind();
  }

  private unbind(): void {
    for (const name of this.boundNames) hub.GRedSystem.unbindUI(name, this);
    this.boundNames.length = 0;
  }
}
