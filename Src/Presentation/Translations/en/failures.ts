export { failureTexts as failures } from '@/Core/Network/errors'
