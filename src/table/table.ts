import { GameScence } from '../core/constants/GameScence.ts';
import { globalData } from '../core/state/GlobalData.ts';
import type { GameConfig, TableClient, TableData } from '../core/state/tableRecords.ts';
import type { MsgDecoder } from '../core/wire/messages.ts';
import { app } from '../engine/app.ts';
import { inRealTime } from '../engine/clock.ts';
import type { Node } from '../engine/Node.ts';
import { named } from '../engine/registry.ts';
import { UI_NAME } from '../ui/UI_NAME.ts';
import type { Layout } from './protocol/layouts.ts';
import type { ReplayKind } from './replay/replayFile.ts';
import type { SeatPlace } from './screens/SeatPlace.ts';
import type { OwnFaces } from './tileFaces.ts';

/** What every table has, whatever is played at it. The objects are made anew each time somebody sits down. */
export interface Table {
  messages: MsgDecoder;
  makeData(): TableData;
  makeClient(): TableClient;
  makeVoice(): object;
  /** Builds what stands in the scene before the windows come. */
  fill(root: Node): void;
  /** Windows that stand in for common ones while the table is open: common name to own name. */
  replaces?: Record<string, string>;
  /** The window that tells more about a finished hand. */
  details?: string;
  /** How the button to it is called; "详情" unless it says otherwise. */
  detailsName?: string;
  /** Windows that stand beside the table while a hand is played. */
  beside?: readonly string[];
  /** The name of the desk at which it is played, whatever the players wear. */
  desk?(): string | undefined;
  /** Where the player chooses other faces than the game's; asked anew when his settings change. */
  faces?(): OwnFaces;
  /** How operations are called out that aren't the common ones, or otherwise than there. */
  calls?: Readonly<Record<number, Call | undefined>>;
  /** Who has too few cards to double a hand may watch an advertisement, in rooms that allow it. */
  doublesForAdverts?: boolean;
  /** What stands at the end of its recorded hands. */
  replay?: ReplayKind;
  /** With how many tiles it is played: recorded hands don't tell what is left. */
  tiles?: number | (() => number);
  /** How an offer is answered, where not as everywhere. */
  answer?: Layout;
  /** Nobody can play here for the player. */
  isWithoutTrustees?: boolean;
  /** Nobody draws tiles here, and none is turned up to be wild. */
  isWithoutTiles?: boolean;
  /** Nobody's desk is seen here, so none is shared. */
  isWithoutCloth?: boolean;
  /** Players' panels lead to all that is known of them, not only to what can be thrown. */
  hasRecords?: boolean;
  /** Where the players sit on the screen, or what is otherwise there than around a desk. */
  places?: Readonly<Record<number, SeatPlace | Partial<Omit<SeatPlace, 'at'>> | undefined>>;
  /** Where friends find the way on after a hand, where it isn't above their tiles. */
  nextAt?: readonly [x: number, y: number];
  /** Where a narrow window may stand, where one in the middle would cover the game. */
  asideAt?: readonly [x: number, y: number];
}

export interface Call {
  /** The name of its lettering. */
  sign?: string;
  /** In the middle of the screen, not at the player. */
  isInMiddle?: boolean;
  /** The number of the spoken word; 0 for none. */
  voice?: number;
  /** A kong with lettering of its own: lightning strikes it as any other. */
  isKong?: true;
  /** The same for tiles that are laid aside, as flowers are. */
  isAside?: true;
}

/** What the open table says of an operation. */
export const callOf = (code: number): Call | undefined => globalData.getMjconfig()?.table?.calls?.[code];

/** Faces that the open table has for itself. */
export function ownFaces(): OwnFaces | undefined {
  const config = globalData.getMjconfig?.();
  return config?.table?.faces?.() ?? config?.faces;
}

/** A game that can be played: known from the start, while its code comes when somebody sits down. */
export interface TableEntry {
  games: readonly number[];
  load(): Promise<{ default: Table }>;
  /** There are voices in the dialect of the region. */
  isfangyan?: boolean;
  /** Faces of tiles that only it has, or shows otherwise: the hall draws its hands, too. */
  faces?: OwnFaces;
  /** The settlement plays an animation for the name of the hand. */
  isSettlement_Ani?: boolean;
  /** Hands can be watched again; yes, unless false. */
  isreplay?: boolean;
}

declare module '../core/state/tableRecords.ts' {
  interface GameConfig extends Omit<TableEntry, 'games' | 'load'> {
    /** Null until its code has come. */
    table: Table | null;
  }
}

/** By scene: several games can share one, which brings all their tables. */
export const entriesOf: Record<string, TableEntry[]> = {};

async function loadTable({ games, load }: TableEntry): Promise<void> {
  const { default: table } = await inRealTime(load());
  for (const id of games) globalData.getMjconfig(id)!.table = table;
}

/** Makes games known by their ids, and the scene in which they are played. */
export function registerTable(entry: TableEntry): void {
  const { games, load: _, ...flags } = entry;
  for (const game of games) {
    named(`mjConfig_${game}`)(
      class implements GameConfig {
        table: Table | null = null;
        isfangyan = flags.isfangyan;
        faces = flags.faces;
        isSettlement_Ani = flags.isSettlement_Ani;
        isreplay = flags.isreplay ?? true;

        Overload(): void {
          Object.assign(UI_NAME, this.table?.replaces);
        }

        Reload(): void {
          for (const name of Object.keys(this.table?.replaces ?? {})) Object.assign(UI_NAME, { [name]: name });
        }
      },
    );
    const scene = GameScence[game];
    if (!scene) throw new Error(`game ${game} has no scene`);
    entriesOf[scene] ??= [];
    const entries = entriesOf[scene];
    if (!entries.includes(entry)) entries.push(entry);
    app.registerScene(scene, {
      prepare: async () => void (await Promise.all(entries.map(loadTable))),
      fill: (root) => {
        globalData.getMjconfig(globalData.gameID)?.table?.fill(root);
        root.addComponent('GameEntrance');
      },
    });
  }
}
