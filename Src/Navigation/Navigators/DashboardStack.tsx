import { AccountScreen } from '@/Presentation/Screens/MainApp/Dashboard/Account/AccountScreen'
import { WebViewScreen } from '@/Presentation/Screens/MainApp/Dashboard/Checkout/WebViewScreen'
import { CreatePageScreen } from '@/Presentation/Screens/MainApp/Dashboard/CreatePage/CreatePageScreen'
import { DeviceSecurityScreen } from '@/Presentation/Screens/MainApp/Dashboard/DeviceSecurity/DeviceSecurityScreen'
import { EditProfileScreen } from '@/Presentation/Screens/MainApp/Dashboard/EditProfile/EditProfileScreen'
import { IDVerificationScreen } from '@/Presentation/Screens/MainApp/Dashboard/IDVerification/IDVerificationScreen'
import { DownloadDataScreen } from '@/Presentation/Screens/MainApp/Dashboard/Legal/DownloadDataScreen'
import { SafetyScreen } from '@/Presentation/Screens/MainApp/Dashboard/Legal/SafetyScreen'
import { TermsScreen } from '@/Presentation/Screens/MainApp/Dashboard/Legal/TermsScreen'
import { PageSettingsScreen } from '@/Presentation/Screens/MainApp/Dashboard/PageSettings/PageSettingsScreen'
import { PrivacyScreen } from '@/Presentation/Screens/MainApp/Dashboard/Privacy/PrivacyScreen'
import { ProfileScreen } from '@/Presentation/Screens/MainApp/Dashboard/Profile/ProfileScreen'
import { SavedPostsScreen } from '@/Presentation/Screens/MainApp/Dashboard/SavedPosts/SavedPostsScreen'
import { SettingsScreen } from '@/Presentation/Screens/MainApp/Dashboard/Settings/SettingsScreen'
import { SupportScreen } from '@/Presentation/Screens/MainApp/Dashboard/Support/SupportScreen'
import { VerifyAccountScreen } from '@/Presentation/Screens/MainApp/Dashboard/VerifyAccount/VerifyAccountScreen'
import { WalletScreen } from '@/Presentation/Screens/MainApp/Dashboard/Wallet/WalletScreen'
import { createStack } from './stack'

const Stack = createStack()

export function DashboardStack() {
  return (
    <Stack.Navigator>
      <Stack.Screen name="ProfileScreen" getComponent={() => ProfileScreen} />
      <Stack.Screen name="SettingsScreen" getComponent={() => SettingsScreen} />
      <Stack.Screen name="DeviceSecurityScreen" getComponent={() => DeviceSecurityScreen} />
      <Stack.Screen name="AccountScreen" getComponent={() => AccountScreen} />
      <Stack.Screen name="EditProfileScreen" getComponent={() => EditProfileScreen} />
      <Stack.Screen name="VerifyAccountScreen" getComponent={() => VerifyAccountScreen} />
      <Stack.Screen name="WalletScreen" getComponent={() => WalletScreen} />
      <Stack.Screen name="PrivacyScreen" getComponent={() => PrivacyScreen} />
      <Stack.Screen name="SavedPostsScreen" getComponent={() => SavedPostsScreen} />
      <Stack.Screen name="SafetyScreen" getComponent={() => SafetyScreen} />
      <Stack.Screen name="TermsScreen" getComponent={() => TermsScreen} />
      <Stack.Screen name="DownloadDataScreen" getComponent={() => DownloadDataScreen} />
      <Stack.Screen name="IDVerificationScreen" getComponent={() => IDVerificationScreen} />
      <Stack.Screen name="CreatePageScreen" getComponent={() => CreatePageScreen} />
      <Stack.Screen name="PageSettingsScreen" getComponent={() => PageSettingsScreen} />
      <Stack.Screen name="SupportScreen" getComponent={() => SupportScreen} />
      <Stack.Screen name="WebViewScreen" getComponent={() => WebViewScreen} />
    </Stack.Navigator>
  )
}
