import { GAME_ID } from '../../core/constants/GAME_ID.ts';
import { GameScence } from '../../core/constants/GameScence.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { serverTime } from '../../core/tools/serverTime.ts';
import { storage } from '../../engine/storage.ts';
import { hub } from '../../hub.ts';
import { ask } from '../../net/ask.ts';

declare module '../../hub.ts' {
  interface Hub {
    keptGames: typeof keptGames;
  }
}

/** To be raised when what is kept of a game changes. */
const FORMAT = 1;
/** Milliseconds in which a page that was only reloaded is there again. */
const RELOAD = 120_000;
/** Milliseconds after which nobody remembers what he played. Not the date: a game may go on over midnight. */
const DAY = 86_400_000;
const GAMES = [GAME_ID.c10ttl, GAME_ID.mjxxl];

interface Kept<State> {
  format: number;
  uid: number;
  /** In milliseconds of the server. */
  at: number;
  state: State;
}

const keyOf = (game: number) => `kept_game_${game}`;

/** Null when there is none, or none that makes sense here and now. */
function keptOf<State>(game: number): Kept<State> | null {
  try {
    const kept: Kept<State> | null = JSON.parse(storage.get(keyOf(game)) ?? 'null');
    const isOwn = kept?.format === FORMAT && kept.uid === globalData.myUid;
    return isOwn && serverTime.now() - kept.at < DAY ? kept : null;
  } catch {
    return null;
  }
}

export const keptGames = {
  /** Takes a player whose page was reloaded back to where he played; false when he didn't. */
  returnToGame(): boolean {
    const game = GAMES.find((one) => serverTime.now() - (keptOf(one)?.at ?? 0) < RELOAD);
    if (game) void hub.scenceManager.enter_thirdGame(GameScence[game]!);
    return !!game;
  },
};

/** A game that the player has paid for and plays alone, as it stood last. It outlasts a closed page. */
export class KeptGame<State> {
  constructor(
    private readonly game: number,
    /** Whether it can go on; may throw where something is missing. */
    private readonly isSound: (state: State) => boolean,
  ) {}

  keep(state: State): void {
    const kept: Kept<State> = { format: FORMAT, uid: globalData.myUid, at: serverTime.now(), state };
    storage.set(keyOf(this.game), JSON.stringify(kept));
  }

  forget(): void {
    storage.remove(keyOf(this.game));
  }

  /** Who was cut off in the middle of it may go on; false when there is none. */
  offer(goOn: (state: State) => void): boolean {
    const state = this.read();
    if (!state) {
      this.forget();
      return false;
    }
    ask(
      { message: '上一局还没有结束，要继续吗？', ok: '继续', cancel: '放弃' },
      () => goOn(state),
      () => this.forget(),
      () => this.offerAnew(goOn),
    );
    return true;
  }

  /** The question of a broken line took its place: until he is signed in again the player can begin nothing else. */
  private offerAnew(goOn: (state: State) => void): void {
    if (globalData.loginState) return;
    const scene = hub.scenceManager.getCurScence();
    const stop = eventMananger.AddListener(EventName.on_sys_login, () => {
      stop();
      if (hub.scenceManager.getCurScence() === scene) this.offer(goOn);
    });
  }

  private read(): State | null {
    const kept = keptOf<State>(this.game);
    try {
      return kept && this.isSound(kept.state) ? kept.state : null;
    } catch {
      return null;
    }
  }
}
