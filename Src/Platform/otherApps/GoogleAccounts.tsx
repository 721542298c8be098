import { Image, Pressable, StyleSheet, Text, View } from 'react-native'
import { DialogButton, DialogFrame } from '../dialogs/DialogFrame.web'
import { usePlatformTheme } from '../look/look'
import type { GoogleAccount } from './google.types'

interface GoogleAccountsProps {
  accounts: GoogleAccount[]
  onAnswer(account: GoogleAccount | null): void
}

export function GoogleAccounts({ accounts, onAnswer }: GoogleAccountsProps) {
  const { words } = usePlatformTheme()
  const cancel = () => onAnswer(null)
  return (
    <DialogFrame
      role="dialog"
      title={words.chooseAccount}
      onBack={cancel}
      buttons={<DialogButton text={words.cancel} style="cancel" onPress={cancel} />}
    >
      <View style={styles.accounts}>
        {accounts.map((account) => (
          <Account key={account.id} account={account} onPress={() => onAnswer(account)} />
        ))}
      </View>
    </DialogFrame>
  )
}

function Account({ account, onPress }: { account: GoogleAccount; onPress(): void }) {
  const { colours, fonts } = usePlatformTheme()
  const { email, name, photo } = account
  const title = name || email
  return (
    <Pressable
      role="button"
      onPress={onPress}
      style={({ pressed }) => [styles.account, pressed && { backgroundColor: colours.line }]}
    >
      <View style={[styles.photo, { backgroundColor: colours.accent }]}>
        <Text style={[styles.initial, fonts.medium, { color: colours.onAccent }]}>
          {title.charAt(0).toUpperCase()}
        </Text>
        {photo && <Image source={{ uri: photo }} style={StyleSheet.absoluteFill} />}
      </View>
      <View style={styles.texts}>
        <Text numberOfLines={1} style={[styles.name, fonts.medium, { color: colours.text }]}>
          {title}
        </Text>
        <Text numberOfLines={1} style={[styles.email, fonts.regular, { color: colours.faintText }]}>
          {email}
        </Text>
      </View>
    </Pressable>
  )
}

const styles = StyleSheet.create({
  accounts: { marginTop: 4, marginHorizontal: -12 },
  account: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 14,
    padding: 12,
    borderRadius: 14,
  },
  photo: {
    width: 40,
    height: 40,
    borderRadius: 20,
    overflow: 'hidden',
    alignItems: 'center',
    justifyContent: 'center',
  },
  initial: { fontSize: 18, lineHeight: 24 },
  texts: { flex: 1, gap: 2 },
  name: { fontSize: 15, lineHeight: 21 },
  email: { fontSize: 13, lineHeight: 18 },
})
