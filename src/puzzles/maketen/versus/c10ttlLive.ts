/*
 * Keeps a bar with the current exchange code at the top of the screen. Opening the window and the
 * update event both go through `onUpdate`, which writes the code or, if there is no record, hides
 * the window.
 */
import { listen_method } from '../../../core/events/EventHelper.ts';
import { EventName } from '../../../core/events/EventName.ts';
import type { Events } from '../../../core/events/Events.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { screen, text } from '../../../ui/kit/elements/basic.ts';
import { darkPanel } from '../../../ui/kit/elements/surfaces.ts';
import { INK } from '../../../ui/kit/palette.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    c10ttlLive: c10ttlLive;
  }
}

const layout = screen({
  bar: darkPanel(
    { size: [300, 50], radius: 25, edge: { top: 18 } },
    { 'code@Label': text('', { font: 'text', fontSize: 24, weight: 700, color: INK.sum }) },
  ),
});

/** Shows the promotion code that links the player to a streamer. */
@window('ui_c10ttl://c10ttlLive', layout)
export class c10ttlLive extends formOf(layout) {
  override reload(): void {
    // Wrapped in an array because `onUpdate` takes the event's argument list.
    this.onUpdate([globalData.currExchangeData]);
  }

  @listen_method(EventName.ExchangeData_Update)
  onUpdate([record]: Events['ExchangeData_Update'][0]): void {
    // Updates are ignored while the window is hidden; `reload` reads the current record anyway.
    if (!this.node.active) return;
    if (record) this.code.text = `主播码 ${record.exchange_code}`;
    else this.hide();
  }
}
