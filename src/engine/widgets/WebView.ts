import { Component } from '../Component.ts';
import { openFrame, type PageFrame } from '../dom/frameElement.ts';
import { env } from '../env.ts';
import { registerClass } from '../registry.ts';
import { Signal } from '../Signal.ts';

/** Shows a web page in a frame that is placed over its node. */
@registerClass('WebView')
export class WebView extends Component {
  readonly loaded = new Signal();
  /** Emitted when the page could not be loaded. */
  readonly failed = new Signal();
  /** Messages sent by the page. */
  readonly commands = new Signal<[data: unknown]>();
  /** Whether the page stays open while the view is hidden, so that it continues where it was left. */
  lasting = false;
  private address = '';
  private frame: PageFrame | null = null;

  get url(): string {
    return this.address;
  }

  set url(url: string) {
    this.address = url;
    this.close();
    if (this.isRunning) this.open();
  }

  override copiedFields(): Record<string, unknown> {
    return { ...super.copiedFields(), url: this.address };
  }

  override onEnable(): void {
    if (this.frame) this.frame.show(true);
    else this.open();
  }

  override onDisable(): void {
    if (this.lasting) this.frame?.show(false);
    else this.close();
  }

  override onDestroy(): void {
    this.close();
  }

  private open(): void {
    if (env.browser && this.address) this.frame = openFrame(this);
  }

  private close(): void {
    this.frame?.close();
    this.frame = null;
  }
}
