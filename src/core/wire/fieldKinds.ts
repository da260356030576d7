/**
 * What a field may contain. `int` is an integer; with a bound, as in `int(9)`, it is between 0 and that bound. `text`
 * has at most the given number of characters, 1000 by default. `words` is text written by a player, which is sent
 * percent-encoded. `texts` is a record of texts. "[]" makes the field a list, and "?" at the end makes it optional.
 */
type Single = 'int' | 'number' | 'text' | 'words' | 'texts' | 'any' | `${'int' | 'text' | 'words'}(${number})`;
type Kind = Single | `${Single}[]` | `${Single}?` | `${Single}[]?`;

/**
 * The fields of a request in the order in which they are sent. A record in brackets stands for a list of such records.
 */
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

type Flattened<T> = { [F in keyof T]: T[F] };

export type FieldsOf<D> = Flattened<
  { -readonly [F in Exclude<keyof D, Optional<D>>]: Value<D[F]> } & { -readonly [F in Optional<D>]?: Value<D[F]> }
>;
