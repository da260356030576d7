import { GAME_ID } from '../../core/constants/GAME_ID.ts';
import { GameScence } from '../../core/constants/GameScence.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { serverTime } from '../../core/tools/serverTime.ts';
import { storage } from '../../engine/storage.ts';
import { hub } from '../../hub.ts';
import { showQuestion } from '../../net/questions.ts';

declare module '../../hub.ts' {
  interface Hub {
    keptGames: typeof keptGames;
  }
}

/** Must be increased when the structure of the saved data changes. */
const FORMAT_VERSION = 1;
/**
 * If a game was saved less than this many milliseconds ago, the page was probably just reloaded, so the player is
 * returned to the game automatically.
 */
const RELOAD_TIME = 120_000;
/**
 * How long a saved game can be continued, in milliseconds. The date isn't compared, because a game may go on past
 * midnight.
 */
const MAX_AGE = 86_400_000;
const RESUMABLE_GAMES = [GAME_ID.c10ttl, GAME_ID.mjxxl];

interface SavedRecord<State> {
  format: number;
  uid: number;
  /** When the game was saved, in milliseconds of server time. */
  at: number;
  state: State;
}

const keyOf = (game: number) => `kept_game_${game}`;

/** Returns the saved game, or null if there is none that this player can still continue. */
function findSaved<State>(game: number): SavedRecord<State> | null {
  try {
    const record: SavedRecord<State> | null = JSON.parse(storage.get(keyOf(game)) ?? 'null');
    if (record?.format !== FORMAT_VERSION) return null;

    const isOwn = record.uid === globalData.myUid;
    const age = serverTime.now() - record.at;
    return isOwn && age < MAX_AGE ? record : null;
  } catch {
    return null;
  }
}

export const keptGames = {
  /** Returns a player whose page was reloaded to the game they were playing. Returns false if there was none. */
  returnToGame(): boolean {
    const game = RESUMABLE_GAMES.find((id) => {
      const saved = findSaved(id);
      return !!saved && serverTime.now() - saved.at < RELOAD_TIME;
    });
    if (!game) return false;

    void hub.scenceManager.enter_thirdGame(GameScence[game]!);
    return true;
  },
};

/** The latest state of a game that the player plays alone. It is kept when the page is closed. */
export class SavedGame<State> {
  constructor(
    private readonly game: number,
    /** Whether the game can be continued. May throw if the saved data is incomplete. */
    private readonly canContinue: (state: State) => boolean,
  ) {}

  save(state: State): void {
    const record: SavedRecord<State> = { format: FORMAT_VERSION, uid: globalData.myUid, at: serverTime.now(), state };
    storage.set(keyOf(this.game), JSON.stringify(record));
  }

  forget(): void {
    storage.remove(keyOf(this.game));
  }

  /** Asks whether to continue the saved game. If there is none that can be continued, returns false. */
  offer(resume: (state: State) => void): boolean {
    const state = this.read();
    if (!state) {
      this.forget();
      return false;
    }

    const onContinue = () => resume(state);
    const onGiveUp = () => this.forget();
    const onReplaced = () => this.offerAgain(resume);
    const question = { message: '上一局还没有结束，要继续吗？', ok: '继续', cancel: '放弃' };
    showQuestion(question, onContinue, onGiveUp, onReplaced);

    return true;
  }

  /**
   * Called when the question has closed without an answer. If a message about a dropped connection has replaced it,
   * asks it again after the login.
   */
  private offerAgain(resume: (state: State) => void): void {
    if (globalData.loginState) return;
    const scene = hub.scenceManager.getCurScence();
    const stopListening = eventMananger.AddListener(EventName.on_sys_login, () => {
      stopListening();
      if (hub.scenceManager.getCurScence() === scene) this.offer(resume);
    });
  }

  private read(): State | null {
    const record = findSaved<State>(this.game);
    try {
      return record && this.canContinue(record.state) ? record.state : null;
    } catch {
      return null;
    }
  }
}
