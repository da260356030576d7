import { ProtobufSchema } from '../../src/battleroom/net/ProtobufSchema.ts';
import type { Fields } from '../../src/battleroom/net/records.ts';
import { battleServer, fieldsOf, HEAD } from '../../src/battleroom/net/schema.ts';

const TYPES = { int: 'int64', bool: 'bool', text: 'string' };

/** Describes a message in the language of protobuf schemas. The types of the records in it are messages inside it. */
function describe(name: string, fields: Fields): string {
  const lines = Object.entries(fields).flatMap(([fieldName, kind], index) => {
    const isList = typeof kind === 'object' && 'list' in kind;
    const itemKind = isList ? (kind.list as Fields[string]) : kind;
    const isRecord = typeof itemKind === 'object';
    const type = isRecord ? `${fieldName}_record` : TYPES[itemKind];
    const record = isRecord ? [describe(type, itemKind as Fields)] : [];
    return [...record, `${isList ? 'repeated ' : ''}${type} ${fieldName} = ${index + 1};`];
  });
  return [`message ${name} {`, ...lines, '}'].join('\n');
}

/** The battle rooms' messages as a protobuf schema, which clients load before they connect. */
export const schemaText = [
  'syntax = "proto3";',
  'package gameProtos;',
  describe('Package', HEAD),
  ...Object.values(battleServer).map((name) => describe(name, fieldsOf(name))),
].join('\n');

export const schema = new ProtobufSchema(schemaText);
