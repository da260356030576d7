import { Component } from '../Component.ts';
import type { Stop } from '../clock.ts';
import { openFrame } from '../dom/frameElement.ts';
import { env } from '../env.ts';
import { named } from '../registry.ts';
import { Signal } from '../Signal.ts';

/** A web page in a frame laid over its node. */
@named('WebView')
export class WebView extends Component {
  readonly loaded = new Signal();
  /** No page came. */
  readonly failed = new Signal();
  /** What the page itself sent. */
  readonly commands = new Signal<[data: unknown]>();
  private address = '';
  private close: Stop = () => {};

  get url(): string {
    return this.address;
  }

  set url(url: string) {
    this.address = url;
    if (this.isRunning) this.open();
  }

  override settings(): Record<string, unknown> {
    return { ...super.settings(), url: this.address };
  }

  override onEnable(): void {
    this.open();
  }

  override onDisable(): void {
    this.close();
  }

  private open(): void {
    this.close();
    this.close = env.browser && this.address ? openFrame(this) : () => {};
  }
}
