import type { Notices } from './notices.types'

export type { Channel, Notice, ShownNotice } from './notices.types'

export const createChannel: Notices['createChannel'] = async () => false
export const showNotice: Notices['showNotice'] = async () => false
export const removeNotice: Notices['removeNotice'] = async () => {}
export const shownNotices: Notices['shownNotices'] = async () => []
export const onNoticePress: Notices['onNoticePress'] = () => () => {}
export const handleNoticesInBackground: Notices['handleNoticesInBackground'] = () => {}
export const launchNotice: Notices['launchNotice'] = async () => null
