import { PbfReader, PbfWriter } from 'pbf';
import parse from 'protocol-buffers-schema';
import type { Field, Message } from 'protocol-buffers-schema/types';

/** What `PbfReader` and `PbfWriter` call protobuf's simple types in the names of their methods. */
const METHOD_NAMES: Partial<Record<string, string>> = {
  int32: 'Varint',
  int64: 'Varint',
  uint32: 'Varint',
  uint64: 'Varint',
  sint32: 'SVarint',
  sint64: 'SVarint',
  fixed32: 'Fixed32',
  sfixed32: 'SFixed32',
  fixed64: 'Fixed64',
  sfixed64: 'SFixed64',
  float: 'Float',
  double: 'Double',
  bool: 'Boolean',
  string: 'String',
  bytes: 'Bytes',
};
const ENUM_METHOD_NAME = 'Varint';

/** The line of a schema that names the version of protobuf's language. */
const SYNTAX_LINE = /^\s*syntax\s*=\s*["'](\w+)["']\s*;/m;

/** A message with its full name. */
interface NamedMessage {
  name: string;
  fields: readonly Field[];
  /** What can be left out at the beginning of the names of its fields' types, the longest first. */
  scopes: readonly string[];
}

/** How a field is encoded. */
interface FieldFormat {
  name: string;
  /** The field's number, which stands for its name in messages. */
  tag: number;
  isList: boolean;
  /** The fields of the record that this field contains; undefined for simple types. */
  record: readonly FieldFormat[] | undefined;
  methodName: string;
  /** Whether the values of a list may follow each other without a tag before each. */
  canBePacked: boolean;
  /** Whether they are sent like that. Received lists can have either form. */
  isPacked: boolean;
}

/**
 * Encodes and decodes messages as a protobuf schema describes them, except for maps. Other libraries that load schemas
 * at runtime generate code from them, which mini-games and strict pages forbid.
 */
export class ProtobufSchema {
  /** The fields of each message, by its full name, such as `gameProtos.Package`. */
  private readonly messages = new Map<string, FieldFormat[]>();

  constructor(source: string) {
    // Without this line, a schema has version 2.
    const isPackedByDefault = source.match(SYNTAX_LINE)?.[1] === 'proto3';
    // The parser refuses single quotes in this line and semicolons after messages, although both are valid.
    const schema = parse(source.replace(SYNTAX_LINE, '').replace(/\}\s*;/g, '}'));
    const packageScopes = schema.package ? [`${schema.package}.`, ''] : [''];
    const found = [...withInnerMessages(schema.messages, packageScopes)];

    // Fields can contain messages that are defined later, so all of these have to be known first.
    for (const { name } of found) this.messages.set(name, []);
    for (const { name, fields, scopes } of found) {
      const formats = fields.filter(({ map }) => !map).map((field) => this.formatOf(field, scopes, isPackedByDefault));
      this.messages.get(name)!.push(...formats);
    }
  }

  private formatOf(field: Field, scopes: readonly string[], isPackedByDefault: boolean): FieldFormat {
    const { name, tag, type, repeated: isList, options } = field;
    const typeNames = scopes.map((scope) => scope + type.replace(/^\./, ''));
    const recordName = typeNames.find((typeName) => this.messages.has(typeName));
    const record = recordName === undefined ? undefined : this.messages.get(recordName);
    const methodName = METHOD_NAMES[type] ?? ENUM_METHOD_NAME;
    const canBePacked = isList && !record && type !== 'string' && type !== 'bytes';
    const isPacked = canBePacked && (options.packed ? options.packed === 'true' : isPackedByDefault);
    return { name, tag, isList, record, methodName, canBePacked, isPacked };
  }

  has(message: string): boolean {
    return this.messages.has(message);
  }

  encode(message: string, content: object): Uint8Array {
    const writer = new PbfWriter();
    write(this.messages.get(message)!, content, writer);
    return writer.finish();
  }

  /** Returns a message without the fields that were not sent. */
  decode(message: string, bytes: Uint8Array): object {
    return new PbfReader(bytes).readFields(fieldReader(this.messages.get(message)!), {});
  }
}

/** Lists messages together with those that are defined inside them. */
function* withInnerMessages(messages: readonly Message[], outerScopes: readonly string[]): Generator<NamedMessage> {
  for (const message of messages) {
    const name = outerScopes[0] + message.name;
    const scopes = [`${name}.`, ...outerScopes];
    yield { name, fields: message.fields, scopes };
    yield* withInnerMessages(message.messages, scopes);
  }
}

function write(fields: readonly FieldFormat[], content: any, writer: any): void {
  for (const { name, tag, isList, record, methodName, isPacked } of fields) {
    const value = content[name];
    if (value === undefined || value === null) continue;

    if (isPacked) writer[`writePacked${methodName}`](tag, value);
    else
      for (const item of isList ? value : [value]) {
        if (record) writer.writeMessage(tag, () => write(record, item, writer));
        else writer[`write${methodName}Field`](tag, item);
      }
  }
}

/** Returns a function that reads the next field of a record into `content`. Unknown fields are skipped. */
const fieldReader = (fields: readonly FieldFormat[]) => (nextTag: number, content: any, reader: any) => {
  const field = fields.find(({ tag }) => tag === nextTag);
  if (!field) return;

  const { name, isList, record, methodName, canBePacked } = field;
  // With `true`, numbers can be negative.
  const read = () => (record ? reader.readMessage(fieldReader(record), {}) : reader[`read${methodName}`](true));
  if (!isList) {
    content[name] = read();
    return;
  }

  // Each value of a list is a field of its own, unless they are packed into one.
  content[name] ??= [];
  const end = canBePacked ? reader.readPackedEnd() : reader.pos + 1;
  while (reader.pos < end) content[name].push(read());
};
