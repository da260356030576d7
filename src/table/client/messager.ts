import { DESK_SITE } from '../../core/constants/DESK_SITE.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { log } from '../../engine/log.ts';

declare module '../../core/events/Events.ts' {
  interface Events {
    on_client_dealmsg: [message: unknown];
    on_msg_toserver: [site: number, text: string];
  }
}

interface MsgData {
  toSite: number;
  operIndex: number;
  operID: number;
  operData: unknown;
  /** Seat of the sender. Messages sent with `send_msg` always contain `site_none` here. */
  pSite: number;
}

/**
 * Sends and receives messages for one side of a table (client or server) if both sides run in the same process.
 * Messages are sent as text over the event bus, one in each direction per `pre_update`.
 */
class msgerBase {
  readonly send_buffer: MsgData[] = [];
  readonly rec_buffer: unknown[] = [];
  /** The seat whose messages this object receives. */
  player_site: number = DESK_SITE.site_0;

  init(): void {
    this.override_init();
  }

  unload(): void {
    this.override_unload();
  }

  send_msg(toSite: number, operIndex: number, operID: number, operData: unknown): MsgData {
    const message = { toSite, operIndex, operID, operData, pSite: DESK_SITE.site_none };
    this.send_buffer.push(message);
    return message;
  }

  /** Accepts messages for this object's seat or for all seats. */
  rec_msg = (site: number, text: string): void => {
    if (site !== this.player_site && site !== DESK_SITE.site_all) return;
    try {
      this.rec_buffer.push(JSON.parse(text));
    } catch {
      log.warn('a message between the sides of a table is no JSON');
    }
  };

  /** Nothing calls this yet, so messages stay in the buffers. */
  pre_update(): void {
    this.pre_send();
    this.pre_rec();
  }

  pre_send(): void {
    const message = this.send_buffer.shift();
    if (message) this.override_send(message.toSite, JSON.stringify(message));
  }

  pre_rec(): void {
    if (this.rec_buffer.length) this.override_rec(this.rec_buffer.shift());
  }

  protected override_init(): void {}
  protected override_unload(): void {}
  protected override_send(_toSite: number, _text: string): void {}
  protected override_rec(_message: unknown): void {}
}

class ClientMessager extends msgerBase {
  protected override override_init(): void {
    this.player_site = DESK_SITE.site_0;
    eventMananger.AddListener(EventName.on_msg_toclient, this.rec_msg);
  }

  protected override override_unload(): void {
    eventMananger.RemoveListener(EventName.on_msg_toclient, this.rec_msg);
  }

  protected override override_send(_toSite: number, text: string): void {
    eventMananger.sendEvent(EventName.on_msg_toserver, DESK_SITE.site_none, text);
  }

  protected override override_rec(message: unknown): void {
    log.debug(`player [${this.player_site}] rec msg =`, message);
    eventMananger.sendEvent(EventName.on_client_dealmsg, message);
  }
}

export const clientMessager = new ClientMessager();
