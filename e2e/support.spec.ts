import path from 'node:path'
import type { Page } from '@playwright/test'
import { type Backend, expect, test, writeInSheet } from './fixtures'
import { openSettings } from './logIn'

test.use({ signedInAs: 'u-nabila' })

const mediaPath = (name: string) => path.join(__dirname, '../backend/media/files', name)

async function openSupport(page: Page) {
  await page.goto('/')
  await openSettings(page)
  await page.getByTestId('SettingsScreen').getByRole('button', { name: 'Support' }).click()
  return page.getByTestId('SupportScreen')
}

async function attach(page: Page, button: string, ...files: string[]) {
  const chooser = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: button }).click()
  await (await chooser).setFiles(files.map(mediaPath))
}

const updateTicket = (backend: Backend, fields: object) =>
  backend.control('records/ticket/last', fields, 'PATCH')

test('a user can send a ticket with photos and a video, reply to it and see it closed', async ({
  page,
  backend,
}) => {
  test.slow()
  const support = await openSupport(page)
  const sheet = page.getByRole('dialog', { name: 'New Support Ticket' })
  await support.getByRole('button', { name: 'New' }).click()
  await sheet.getByRole('button', { name: 'Submit Ticket' }).click()
  await expect(sheet.getByText('Please describe your issue before submitting.')).toBeVisible()
  await sheet.getByRole('radio', { name: 'Bug Report' }).click()
  await sheet.getByLabel('Description').fill('The map stays grey.\nEverywhere.')
  await attach(page, 'Add Photo', 'photos/kites.jpg', 'photos/kadam.jpg')
  await expect(sheet.getByText('Photos (2/5)')).toBeVisible()
  await attach(page, 'Add Video', 'clips/cricket-six.mp4')
  await expect(sheet.getByText('4s')).toBeVisible()

  // The form keeps its text and files when the app is closed.
  await page.reload()
  await openSupport(page)
  await support.getByRole('button', { name: 'New' }).click()
  await expect(sheet.getByLabel('Description')).toHaveValue('The map stays grey.\nEverywhere.')
  await expect(sheet.getByText('Photos (2/5)')).toBeVisible()

  // The ticket is created, but the response is lost, and the check whether it exists fails, too.
  await backend.fault({ path: '/api/v1/support/tickets', method: 'POST', do: 'lost', times: 0 })
  await backend.fault({
    path: '/api/v1/support/tickets',
    method: 'GET',
    do: 'status',
    status: 503,
    times: 0,
    after: 1,
  })
  await sheet.getByRole('button', { name: 'Submit Ticket' }).click()
  const failed = page.getByRole('alertdialog', { name: /^Failed to submit/ })
  await expect(failed).toContainText('couldn’t confirm that your ticket arrived')
  await failed.getByRole('button', { name: 'OK' }).click()
  await backend.control('faults', {}, 'DELETE')
  await sheet.getByRole('button', { name: 'Submit Ticket' }).click()
  const done = page.getByRole('dialog', { name: 'Ticket Submitted!' })
  await done.getByRole('button', { name: 'Got it' }).click()
  const ticket = support.getByRole('button', { name: /The map stays grey/ })
  await expect(ticket).toHaveCount(1)

  await updateTicket(backend, { status: 'IN_PROGRESS', note: 'Which phone do you have?' })
  await support.getByRole('button', { name: 'Back' }).click()
  await page.getByTestId('SettingsScreen').getByRole('button', { name: 'Support' }).click()
  await ticket.click()
  const details = page.getByRole('dialog', { name: 'Support' })
  await expect(details.getByText('Which phone do you have?')).toBeVisible()
  await backend.fault({ path: '/api/v1/support/tickets/*/notes', do: 'lost', times: 0 })
  await writeInSheet(details.getByLabel('Add a note'), 'An old one')
  await details.getByRole('button', { name: 'Send' }).click()
  await expect(details.getByText('An old one')).toHaveCount(1)
  await expect(details.getByLabel('Add a note')).toHaveValue('')

  await updateTicket(backend, { status: 'CLOSED' })
  await page.reload()
  await openSupport(page)
  await support.getByRole('tab', { name: /Completed/ }).click()
  await ticket.click()
  await expect(details.getByText('Status: Closed')).toBeVisible()
  await expect(details.getByText('An old one')).toHaveCount(1)
  await expect(details.getByLabel('Add a note')).toHaveCount(0)
})

test('cached tickets are shown if loading fails, with a note that they may be out of date', async ({
  page,
  backend,
}) => {
  const support = await openSupport(page)
  await expect(support.getByRole('button', { name: /Dodar stops/ })).toBeVisible()
  await backend.fault({ path: '/api/v1/support/tickets', do: 'status', status: 503, times: 0 })
  await support.getByRole('button', { name: 'Back' }).click()
  await page.getByTestId('SettingsScreen').getByRole('button', { name: 'Support' }).click()
  await expect(support.getByRole('button', { name: /Dodar stops/ })).toBeVisible()
  await expect(support.getByText('This may be out of date.')).toBeVisible({ timeout: 20_000 })
})

test('a ticket opens at its newest note, and a note that comes too late is moved to a new ticket', async ({
  page,
  backend,
}) => {
  const change = (fields: object) => backend.control('records/ticket/3', fields, 'PATCH')
  for (const part of ['first', 'second', 'third', 'last'])
    await change({ note: `This is the ${part} part of our answer.\n\n\n\nThe support team` })
  const support = await openSupport(page)
  const form = page.getByRole('dialog', { name: 'New Support Ticket' })
  await support.getByRole('button', { name: 'New' }).click()
  await writeInSheet(form.getByLabel('Description'), 'The map stays grey.')
  // Escape acts like Android's back button: it first hides the keyboard, then closes the form.
  await page.keyboard.press('Escape')
  await page.keyboard.press('Escape')

  await support.getByRole('button', { name: /posted my photo of the river/ }).click()
  const details = page.getByRole('dialog', { name: 'Support' })
  await expect(details.getByText(/the last part/)).toBeInViewport()
  await expect(details.getByText('Your Issue')).not.toBeInViewport()
  const field = details.getByLabel('Add a note')
  await field.fill('Thank you!')
  const refetched = page.waitForResponse(/RESOLVED/)
  await details.getByRole('button', { name: 'Send' }).click()
  await expect(details.getByText('Thank you!')).toBeInViewport({ ratio: 1 })
  await refetched

  await change({ status: 'CLOSED' })
  await field.fill('The post is back again.')
  await details.getByRole('button', { name: 'Send' }).click()
  const closed = page.getByRole('alertdialog', { name: 'This ticket has been closed' })
  await closed.getByRole('button', { name: 'OK' }).click()
  await expect(form.getByLabel('Description')).toHaveValue(
    'The map stays grey.\n\nThe post is back again.',
  )
  await form.getByRole('button', { name: 'Submit Ticket' }).click()
  await page.getByRole('dialog', { name: 'Ticket Submitted!' }).getByRole('button').click()
  await expect(support.getByRole('button', { name: /The post is back again/ })).toHaveCount(1)
  await support.getByRole('tab', { name: /Completed/ }).click()
  await support.getByRole('button', { name: /posted my photo of the river/ }).click()
  await expect(details.getByText('Thank you!')).toHaveCount(1)
})
