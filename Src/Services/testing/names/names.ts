import { FetchClient } from '@/Core/Network'
import type { AnyRecord } from '@/Core/records'

type Read = (raw: AnyRecord) => unknown

/**
 * Test data for fields that the server sends under several names and in several forms. Per kind of
 * record: its parser, its fixed fields, and for each other field the names, separated by spaces,
 * with the equivalent values. Each name must work with each value. "." is the whole record.
 */
export type Names = Record<string, [Read, AnyRecord, Record<string, unknown[]>]>

const get = jest.spyOn(FetchClient, 'get')

/** A function that runs `call` with the record as the server's response. */
export const readerOf =
  (call: () => Promise<unknown>): Read =>
  (response) => {
    get.mockResolvedValue(response)
    return call()
  }

/** Like `readerOf`, but the response is a list with the record as its only entry. */
export const listReaderOf =
  (call: () => Promise<unknown>): Read =>
  (entry) =>
    readerOf(call)({ responseObject: [entry] })

export const TIME = '2026-12-31T10:00:00.000Z'
export const MS = Date.parse(TIME)
export const PICTURE = 'https://a.example/x.jpg'
export const YES = [true, 1, '1', 'true']
export const count = (number: number) => [number, String(number)]
