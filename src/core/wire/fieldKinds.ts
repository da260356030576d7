/**
 * What a field may hold. `int` is a whole number, with a bound one from 0 to there; `text` has at most so many signs,
 * 1000 unless told; `words` are a text of a player's own, which travels in percent form; `texts` is a record of texts.
 * "[]" makes it a list, a "?" at the end lets it be left out.
 */
type Single = 'int' | 'number' | 'text' | 'words' | 'texts' | 'any' | `${'int' | 'text' | 'words'}(${number})`;
type Kind = Single | `${Single}[]` | `${Single}?` | `${Single}[]?`;

/** The fields of a request in the order in which they travel. A record in brackets stands for a list of such records. */
export interface Description {
  readonly [field: string]: Kind | Description | readonly [Description];
}

type Value<K> = K extends `${infer One}?`
  ? Value<One>
  : K extends `${infer One}[]`
    ? Value<One>[]
    : K extends 'texts'
      ? Record<string, string>
      : K extends `int${string}` | 'number'
        ? number
        : K extends `text${string}` | `words${string}`
          ? string
          : K extends readonly [infer One]
            ? FieldsOf<One>[]
            : K extends Description
              ? FieldsOf<K>
              : any;

type Optional<D> = { [F in keyof D]: D[F] extends `${string}?` ? F : never }[keyof D];

type Flat<T> = { [F in keyof T]: T[F] };

export type FieldsOf<D> = Flat<
  { -readonly [F in Exclude<keyof D, Optional<D>>]: Value<D[F]> } & { -readonly [F in Optional<D>]?: Value<D[F]> }
>;

/** The fields of each request of a family. */
export type RequestsOf<Family> = { [Id in keyof Family]: FieldsOf<Family[Id]> };

/** Describes a family's requests by message id: null for one without a body, `{}` for one that sends an empty record. */
export const describe = <const Family extends Record<number, Description | null>>(family: Family): Family => family;
