process.env.EXPO_PUBLIC_BASE_URL = 'https://api.tarnivel.test/'
process.env.EXPO_PUBLIC_CLIENT_PASSPHRASE = 'A'.repeat(43)
process.env.EXPO_PUBLIC_SERVER_PASSPHRASE = 'A'.repeat(43)
process.env.EXPO_PUBLIC_STORE_KEY = 'test-store-key'
