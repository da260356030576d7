import { report } from '../../core/events/report.ts';
import { dovTools } from '../../core/tools/DovTools.ts';
import { app } from '../../engine/app.ts';
import { Component } from '../../engine/Component.ts';
import type { Stop } from '../../engine/clock.ts';
import { log } from '../../engine/log.ts';
import type { Node } from '../../engine/Node.ts';
import { registerClass } from '../../engine/registry.ts';
import { listenTouch } from '../../engine/touch/listenTouch.ts';
import type { Touch } from '../../engine/touch/Touch.ts';
import { stopTweens, tween } from '../../engine/tween.ts';
import { Sprite } from '../../engine/widgets/Sprite.ts';
import { Toggle } from '../../engine/widgets/Toggle.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';
import { hub } from '../../hub.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';

declare module '../../ui/kit/layout.ts' {
  interface Kinds {
    RollingPageView: RollingPageView;
  }
}

export interface BannerEntry {
  /** Address of the picture. */
  icon?: string;
  /** Row of `systemUI` with the screen that a tap opens. */
  goto?: number;
  /** ID of the activity that the picture advertises. */
  act_id?: number;
}

const PAGE_SECONDS = 3;
/** How long a page takes to move to the next position automatically, and to its position after a drag, in seconds. */
const SLIDE_TIME = { automatic: 0.3, afterDrag: 0.15 };
/** How far the finger has to move before the pages follow it, in screen pixels. If it moves less, it is a tap. */
const DRAG_DISTANCE = 8;

/** Carousel of pictures, which changes automatically or by dragging. A tap on a picture opens its link. */
@registerClass('RollingPageView')
export class RollingPageView extends Component {
  /** Templates: `item` is copied for each picture, and `toggle` for each mark that shows which picture is in front. */
  item: Node | null = null;
  toggle: Node | null = null;
  /** Contains the pages and is as wide as one of them. */
  root: Node | null = null;
  toggleRoot: Node | null = null;

  /**
   * Whether the page closest to the middle stays after a drag. Otherwise, each drag changes the page, however short it is.
   */
  staysAtClosestPage = false;

  index = 0;
  /** True while the player drags the pages. */
  isMove = false;
  currRollingData: readonly BannerEntry[] = [];
  callback: ((entry: BannerEntry) => void) | null = null;
  private readonly pages: Node[] = [];
  private readonly marks: Node[] = [];
  /** How far all pages are shifted, as a multiple of the page width. */
  private readonly shift = { by: 0 };
  private stopListening: Stop = () => {};
  /** Slides all pages to the left by one page, and then makes the next page the current one. */
  private readonly showNextPage = () => {
    const canSlide = !this.isMove && this.count > 1;
    if (canSlide) this.slide(-1, SLIDE_TIME.automatic, () => this.step(1));
  };

  /** Shows a list of pictures. `onTap` is called with the picture that the player has tapped. */
  setItem(entries: readonly BannerEntry[], onTap: RollingPageView['callback'] = null): void {
    this.currRollingData = entries;
    this.callback = onTap;

    const { item, toggle, root, toggleRoot } = this;
    if (!item || !root) return;

    for (const [index, entry] of entries.entries()) {
      // Reuse the pages and marks of the previous list, and add those that are missing.
      this.pages[index] ??= copyInto(root, item);
      if (toggle && toggleRoot) this.marks[index] ??= copyInto(toggleRoot, toggle);

      const page = this.pages[index];
      const sprite = page.component(Sprite);
      if (sprite) void hub.util_ui.setStatic(sprite, { url: entry.icon });
      UIEventListener.Get(page).Click(() => this.openLink(entry));
    }

    // The previous list may have been longer. Hide the pages and marks that aren't needed now.
    for (const [index, page] of this.pages.entries()) page.active = index < entries.length;
    for (const [index, mark] of this.marks.entries()) mark.active = index < entries.length;

    if (this.index >= entries.length) this.index = 0;
    this.updateLayout();
  }

  /** Starts or stops the automatic change of pages. */
  startMove(isAutomatic: boolean): void {
    this.unschedule(this.showNextPage);
    stopTweens(this.shift);
    this.shift.by = 0;
    if (isAutomatic) this.schedule(this.showNextPage, PAGE_SECONDS);
    this.updateLayout();
  }

  override onEnable(): void {
    if (!this.root) return;
    this.stopListening = listenTouch(this.root, {
      watch: true,
      move: (touch) => this.drag(touch),
      end: (touch) => this.endDrag(touch),
      cancel: (touch) => this.endDrag(touch),
    });

    // If the banner was hidden during a drag, the end of the drag never arrived.
    if (this.isMove) {
      this.isMove = false;
      this.startMove(true);
    }
  }

  override onDisable(): void {
    this.stopListening();
  }

  private get count(): number {
    return this.currRollingData.length;
  }

  /** Index of the page closest to the middle. */
  private get front(): number {
    return wrapIndex(this.index - Math.round(this.shift.by), this.count);
  }

  /** Moves the pages with the finger, as soon as it has moved far enough. */
  private drag(touch: Touch): void {
    if (this.count < 2) {
      log.debug('onTouch_Move ->数量不足，不用移动');
      return;
    }

    const distance = Math.abs(touch.point.x - touch.start.x) * app.scale;
    if (!this.isMove && distance < DRAG_DISTANCE) {
      log.debug('onTouch_Move ->移动距离小于限制');
      return;
    }

    if (!this.isMove) this.beginDrag(touch);
    this.shift.by += touch.delta.x / transformOf(this.root!).width;
    this.updateLayout();
  }

  private beginDrag(touch: Touch): void {
    this.isMove = true;
    this.unschedule(this.showNextPage);
    stopTweens(this.shift);
    touch.capture(this.root!);
  }

  /**
   * Slides to the closest page, or to the next one in the direction of the drag, and continues the automatic change of
   * pages.
   */
  private endDrag({ start, point }: Touch): void {
    if (!this.isMove) return;

    const isLeft = point.x < start.x;
    log.debug(isLeft ? '往左滑动' : '往右滑动');
    this.isMove = false;

    // The new page becomes the current one where the finger has left it, and then slides to the middle.
    const pagesInDirection = isLeft ? 1 : -1;
    this.step(this.staysAtClosestPage ? -Math.round(this.shift.by) : pagesInDirection);
    this.slide(0, SLIDE_TIME.afterDrag);

    this.schedule(this.showNextPage, PAGE_SECONDS);
  }

  private openLink(entry: BannerEntry): void {
    const { act_id = 0, goto: targetScreen } = entry;
    report('c_shop_banner_click', { act_id });
    this.startMove(false);
    if (targetScreen) dovTools.navTo(targetScreen);
    this.callback?.(entry);
  }

  /**
   * Makes a page further to the right the current one, or further to the left if `pages` is negative. `shift` changes by
   * as many pages, so that all pages stay where they are on the screen.
   */
  private step(pages: number): void {
    this.index = wrapIndex(this.index + pages, this.count);
    this.shift.by += pages;
    this.updateLayout();
  }

  /** Moves all pages until they are shifted by `targetShift` pages. At 0, the current page is in the middle. */
  private slide(targetShift: number, seconds: number, onEnd: () => void = () => {}): void {
    stopTweens(this.shift);
    tween(this.shift)
      .to(seconds, { by: targetShift }, { step: () => this.updateLayout() })
      .call(onEnd)
      .start();
  }

  /**
   * Arranges the pages in a ring: a page that leaves on one side enters on the other. Positions are counted in pages, and
   * at 0 a page is in the middle.
   */
  private updateLayout(): void {
    if (!this.root?.isValid) return;

    const { width } = transformOf(this.root);
    const { count, front } = this;
    for (let index = 0; index < count; index++) {
      // The ring begins at -1, with the page before the current one. All others follow on the right.
      const distanceFromCurrent = index - this.index + this.shift.by;
      const positionInRing = wrapIndex(distanceFromCurrent + 1, count);
      const position = count > 1 ? positionInRing - 1 : 0;

      this.pages[index]?.setPosition(position * width, 0);
      this.marks[index]?.component(Toggle)?.setSilently(index === front);
    }
  }
}

/** Wraps an index around a ring of the given length. */
const wrapIndex = (value: number, length: number) => (length ? ((value % length) + length) % length : 0);

function copyInto(parent: Node, template: Node): Node {
  const node = parent.add(template.copy()).setPosition(0, 0);
  node.active = true;
  return node;
}
