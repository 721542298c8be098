import { act, renderHook } from '@testing-library/react'
import { FetchClient } from '@/Core/Network'
import { GENERAL_TOPIC, readTicketDraft, storeUnsentNote } from '@/Services/Support/unsentTickets'
import { useTickets } from './useTickets'

it.each([
  ['IN_PROGRESS', undefined],
  ['CLOSED', 'Any news?'],
])(
  'in the list of finished tickets, one with status %s moves this unsent note to a new ticket: %s',
  async (status, movedText) => {
    jest.spyOn(FetchClient, 'get').mockImplementation(async (url) => ({
      success: true,
      responseObject: url.includes('RESOLVED') ? [{ id: 4, tag: 'OTHER', status }] : [],
    }))
    storeUnsentNote(4, 'Any news?')
    await act(async () => renderHook(() => useTickets(() => {})))
    expect(readTicketDraft(GENERAL_TOPIC)?.description).toBe(movedText)
  },
)
