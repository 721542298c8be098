import { act, renderHook } from '@testing-library/react'
import { FetchClient } from '@/Core/Network'
import { GENERAL, keepTicketNote, readTicketDraft } from '@/Services/Support/unsentTickets'
import { useTickets } from './useTickets'

it.each([
  ['IN_PROGRESS', undefined],
  ['CLOSED', 'Any news?'],
])(
  'in the list of finished tickets, one with status %s moves this unsent note to a new ticket: %s',
  async (status, passedOn) => {
    jest.spyOn(FetchClient, 'get').mockImplementation(async (address) => ({
      success: true,
      responseObject: address.includes('RESOLVED') ? [{ id: 4, tag: 'OTHER', status }] : [],
    }))
    keepTicketNote(4, 'Any news?')
    await act(async () => renderHook(() => useTickets(() => {})))
    expect(readTicketDraft(GENERAL)?.description).toBe(passedOn)
  },
)
