import { deskOf } from '../../localhall/Desk.ts';
import type { HallServer } from '../../localhall/HallServer.ts';
import { MahjongDesk } from '../../localhall/mahjong/MahjongDesk.ts';
import { clock } from '../../src/engine/clock.ts';
import type { TableMessages } from '../../src/table/protocol/TableMessages.ts';
import { serverGame } from '../serverGame.ts';

/** A message that the server has sent to the player. */
export interface SentMessage {
  /** The id of a table message, which is also the code of a move. 0 for messages of the hall. */
  id: number;
  name: string;
  content: any;
  /** When the message was sent, in milliseconds. */
  at: number;
}

/** Table messages have the id 1000 × game id + operation. */
const OPERATIONS = 1000;

/** Records what the server sends to the player at a table, until `stop` is called. */
export class SentMessages {
  readonly all: SentMessage[] = [];

  constructor(
    private readonly hall: HallServer,
    private readonly viewerUid: number,
  ) {
    const { push, pushToTable } = hall;
    hall.push = (uid, message, content) => {
      this.add(uid, { id: 0, name: message.name, content });
      push.call(hall, uid, message, content);
    };
    hall.pushToTable = (uid, id, body, desk) => {
      const messages = this.tableMessages;
      const code = id % OPERATIONS;
      if (messages) this.add(uid, { id: code, name: messages.nameOf(code)!, content: messages.DecodeMsg(code, body) });
      pushToTable.call(hall, uid, id, body, desk);
    };
  }

  /** The messages of the game that is played at the player's desk. */
  private get tableMessages(): TableMessages<any> | undefined {
    const player = this.hall.players.find(this.viewerUid)!;
    return serverGame(deskOf(this.hall, player), MahjongDesk)?.game.messages;
  }

  private add(uid: number, message: Omit<SentMessage, 'at'>): void {
    if (uid === this.viewerUid) this.all.push({ ...message, at: clock.now() });
  }

  /** Returns the content of the latest message with this name. */
  latest(name: string): unknown {
    return this.all.findLast((message) => message.name === name)?.content;
  }

  stop(): void {
    // Without the replaced functions, the hall uses those of its class again.
    for (const name of ['push', 'pushToTable']) Reflect.deleteProperty(this.hall, name);
  }
}
