import { FetchClient } from '@/Core/Network'
import type { AnyRecord } from '@/Core/records'

type Read = (raw: AnyRecord) => unknown

/**
 * What the server may send of each kind: how it is read, what is always in it, and its other values.
 * Each of these comes under any of its names and in any of its forms. "." is the whole record.
 */
export type Names = Record<string, [Read, AnyRecord, Record<string, unknown[]>]>

const get = jest.spyOn(FetchClient, 'get')

/** What a call gives for this reply. */
export const by =
  (call: () => Promise<unknown>): Read =>
  (reply) => {
    get.mockResolvedValue(reply)
    return call()
  }

/** What a call gives for a list that has this entry alone. */
export const listedBy =
  (call: () => Promise<unknown>): Read =>
  (entry) =>
    by(call)({ responseObject: [entry] })

export const TIME = '2026-12-31T10:00:00.000Z'
export const MS = Date.parse(TIME)
export const PICTURE = 'https://a.example/x.jpg'
export const YES = [true, 1, '1', 'true']
export const count = (number: number) => [number, String(number)]
