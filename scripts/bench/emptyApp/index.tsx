import { NavigationContainer } from '@react-navigation/native'
import { createNativeStackNavigator } from '@react-navigation/native-stack'
import { registerRootComponent } from 'expo'
import { FlatList, Text, View } from 'react-native'
import { initialWindowMetrics, SafeAreaProvider } from 'react-native-safe-area-context'

// The smallest useful React Native app: one stack, one screen, one list. Some benchmarks give times
// relative to its start, so that they mean the same on every machine.
const Stack = createNativeStackNavigator()
const rows = Array.from({ length: 300 }, (_, index) => `Row ${index + 1}`)

function ListScreen() {
  return (
    <FlatList
      data={rows}
      keyExtractor={(row) => row}
      renderItem={({ item }) => (
        <View style={{ height: 300, padding: 16 }}>
          <Text>{item}</Text>
        </View>
      )}
    />
  )
}

function EmptyApp() {
  return (
    <SafeAreaProvider initialMetrics={initialWindowMetrics}>
      <NavigationContainer>
        <Stack.Navigator screenOptions={{ headerShown: false }}>
          <Stack.Screen name="List" component={ListScreen} />
        </Stack.Navigator>
      </NavigationContainer>
    </SafeAreaProvider>
  )
}

registerRootComponent(EmptyApp)
