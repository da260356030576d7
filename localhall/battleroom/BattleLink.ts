import { randomBytes } from 'node:crypto';
import { pack, unpack } from '../../src/battleroom/net/frames.ts';
import { type BattleDraft, type BattleMessageName, battleServer } from '../../src/battleroom/net/schema.ts';
import { log } from '../../src/engine/log.ts';
import type { SocketLike } from '../Connection.ts';
import type { HallServer } from '../HallServer.ts';
import { seconds } from '../Players.ts';
import { Receipts } from '../Receipts.ts';
import { linksOf } from './links.ts';
import { handleBattlerMessage } from './rooms.ts';
import { schema } from './schema.ts';

const REFUSED = '403';
const decode = (text: string) => Buffer.from(text, 'base64').toString();

/**
 * One client's websocket connection to the battle rooms. Clients sign in in two steps: they request a ticket on a first
 * connection, and send it on a second one, which then carries the game's binary messages.
 */
export class BattleLink {
  private uid = 0;
  readonly receipts: Receipts;

  constructor(
    private readonly hall: HallServer,
    private readonly socket: SocketLike,
    /** The address at which this client reaches the server, with the port. */
    private readonly host: string,
  ) {
    this.receipts = new Receipts(socket);
    socket.on('message', (data, isBinary) => {
      try {
        if (typeof data === 'string' || isBinary === false) this.signIn(String(data));
        else this.receive(new Uint8Array(data as Buffer));
      } catch (error) {
        log.error('battle rooms:', error);
        socket.close();
      }
    });

    socket.on('close', () => {
      const { inside } = linksOf(hall);
      if (inside.get(this.uid) === this) inside.delete(this.uid);
    });
    socket.on('error', (error) => log.error('battle rooms:', error));
  }

  /** Handles a text message: a ticket, or the request for one. */
  private signIn(text: string): void {
    if (this.uid) return;
    // A ticket is sent between "#" and ":". All other texts are requests for one, in base64.
    const [, ticket] = text.match(/#(.+):/) ?? [];
    if (ticket) this.socket.send(this.enter(decode(ticket)));
    else this.socket.send(this.ticketFor(JSON.parse(decode(text))));
  }

  /** Issues a ticket only to players who are connected to the hall server, and only with their own token. */
  private ticketFor({ user, token }: { user?: string; token?: number }): string {
    const uid = Number(`${user}`.replace('?', ''));
    const isSignedIn = this.hall.isOnline(uid) && !!this.hall.players.findByToken(uid, token ?? 0);
    if (!isSignedIn) return REFUSED;

    const ticket = randomBytes(4).toString('hex');
    linksOf(this.hall).tickets.set(ticket, uid);

    const { hostname, port } = new URL(`http://${this.host}`);
    return `200 ${Buffer.from(`${ticket} ${uid} ws://${hostname} ${port}`).toString('base64')}`;
  }

  private enter(ticket: string): string {
    const { tickets, inside } = linksOf(this.hall);
    const uid = tickets.get(ticket);
    if (!uid) return REFUSED;
    this.uid = uid;
    inside.set(uid, this);
    return '200 OK';
  }

  private receive(bytes: Uint8Array): void {
    const frame = unpack(schema, bytes);
    if (!frame || !this.uid) return;
    if (frame.name === battleServer.C2s_Xintiao) this.send(battleServer.C2s_Rsp_Xintiao, { time: seconds() });
    else handleBattlerMessage(this.hall, this.uid, frame);
  }

  send<Name extends BattleMessageName>(name: Name, body: BattleDraft<Name>): void {
    this.socket.send(pack(schema, name, body));
  }
}
